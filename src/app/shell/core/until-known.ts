import { noConnection } from '../../device/http-transport.service';
import { sleep } from '../../device/sleep';
import { HttpFailure } from './http-failure';
import { isRefusal } from './is-refusal';
import { unasked } from './unasked';
import { longestWait, waitedFor } from './waited-for';
import { within } from './within';

/** In milliseconds: how long a server may still be at work on a write whose answer a gateway or the line has lost. */
const mayFinishWithin = 20_000;
/** In milliseconds. Until a look is answered, not even the server's refusal can be told. */
export const longestLook = 20_000;

/**
 * Sends a write whose result can be looked up on the server, such as an order. `look` reads what the server has made of
 * the write; undefined means nothing.
 *
 * - Late, lost or unreadable: `look` is called every few seconds, from the thirtieth second or from the loss of the
 *   answer on.
 * - Refused: a connection that closes before its answer has the phone silently send the request again, and the refusal
 *   may be that of the second one. So the write has failed only once `look` shows that nothing came of it. It hears
 *   `isRefused`, for traces that a refused write may leave, too.
 *
 * `betweenLooks` is longer for a look that can't be taken often.
 *
 * Resolves with the answer or with what `look` has found. Rejects with the server's refusal; with status 0 when nothing
 * came of an unanswered write, so that it may be sent again; as unanswered when `look` fails too.
 */
export async function untilKnown<T>(
  write: () => Promise<T>,
  look: (isRefused: boolean) => Promise<T | undefined>,
  betweenLooks = 4000,
): Promise<T> {
  let failed: { at: number; refusal?: unknown } | undefined;
  const answer = boxed(write()).catch((reason: unknown) => {
    failed = { at: performance.now(), refusal: isRefusal(reason) ? reason : undefined };
    return undefined;
  });

  let answered = await within(longestWait, answer);
  while (!answered) {
    // The write may fail during the look, which then says nothing about it yet.
    const before = failed;
    const isLastLook = before && performance.now() - before.at >= mayFinishWithin;
    const isRefused = before?.refusal !== undefined;
    const looking = unasked(() => waitedFor(look(isRefused), longestLook));
    const seen = await boxed(looking).catch(() => undefined);
    if (seen?.value !== undefined) return seen.value;
    if (seen && isRefused) throw before.refusal;
    if (isLastLook) throw new HttpFailure(seen ? 0 : noConnection);
    if (!failed) answered = await within(betweenLooks, answer);
    else if (before) await sleep(betweenLooks);
  }
  return answered.value;
}

/** Tells a promise that ended without a value from one that didn't end or failed. */
async function boxed<T>(promise: Promise<T>): Promise<{ value: T }> {
  return { value: await promise };
}
