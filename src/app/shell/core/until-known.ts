import { noConnection } from '../../device/http-transport.service';
import { HttpFailure } from './http-failure';
import { isAnswerLost } from './is-answer-lost';
import { dropped, stayed } from './personal-data.service';
import { longestWait, waitedFor } from './waited-for';
import { within } from './within';

/** In milliseconds: how long a server may still be at work on what a gateway or the line has given up. */
const mayFinishWithin = 20_000;
const betweenLooks = 4000;
const longestLook = 10_000;

/**
 * Sends a write, and finds out what became of it where its answer is late or lost. `look` answers what the server
 * made of it, or undefined as long as there is nothing: it is asked again for as long as the write may still
 * arrive. Rejects as the write does when it is refused, with status 0 when nothing came of it, and as unanswered
 * only when that can't be seen either.
 */
export async function untilKnown<T>(write: () => Promise<T>, look: () => Promise<T | undefined>): Promise<T> {
  let lostAt: number | undefined;
  const answer = write().then(
    (value) => ({ value }),
    (reason: unknown) => {
      if (!isAnswerLost(reason)) throw reason;
      lostAt = Date.now();
      return undefined;
    },
  );

  let answered = await stayed(within(longestWait, answer));
  while (!answered) {
    const isLastLook = lostAt !== undefined && Date.now() - lostAt >= mayFinishWithin;
    const looking = waitedFor(look(), longestLook);
    const seen = await stayed(
      looking.then(
        (value) => ({ value }),
        () => undefined,
      ),
    );
    if (seen?.value !== undefined) return seen.value;
    if (isLastLook) throw new HttpFailure(seen ? 0 : noConnection);
    answered = await stayed(within(betweenLooks, lostAt === undefined ? answer : dropped()));
  }
  return answered.value;
}
