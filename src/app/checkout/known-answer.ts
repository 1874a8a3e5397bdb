import { firstValueFrom, mergeMap, retry, take, throwError, timeout, timer } from 'rxjs';
import { noConnection } from '../device/http-transport.service';
import { failureOf, HttpFailure } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';
import { longestWait } from '../shell/core/waited-for';

/** In milliseconds: how long a customer waits for an answer that he can do without, or has had before. */
export const patience = 10_000;
/** In milliseconds: so long a last answer counts where the server gives no other. */
const countsFor = 600_000;
/** In milliseconds: then a request may have got lost, and another one is sent beside it. */
const doubt = 4000;
/** In milliseconds, between a breakdown of the server and the next question. */
const pause = 700;

/**
 * A read that a checkout repeats. Where no answer comes, the last one to the same question goes on counting for ten
 * minutes. The question needs no more than what tells one answer from another, such as the goods by their price.
 */
export class KnownAnswer<Question, Answer> {
  private last?: { question: Question; answer: Answer; at: number };
  private newest?: Promise<Answer>;

  /** `firstPatience`: the longest wait for an answer where there was none before. */
  constructor(
    private readonly ask: (question: Question) => Promise<Answer>,
    private readonly firstPatience = longestWait,
  ) {}

  async read(question: Question): Promise<Answer> {
    const at = Date.now();
    const { last } = this;
    const age = last && sameValues(last.question, question) ? at - last.at : Infinity;
    // A clock that was set back makes an answer old.
    const counts = age >= 0 && age < countsFor;
    const ask = () => this.ask(question);
    const asked = counts ? answerWithin(patience, ask, Infinity) : answerWithin(this.firstPatience, ask, 1);
    this.newest = asked;
    try {
      const answer = await asked;
      if (asked === this.newest) this.last = { question, answer, at };
      return answer;
    } catch (reason) {
      if (!last || !counts) throw reason;
      logFailure('Read again')(reason);
      return last.answer;
    }
  }

  /** For an answer that the customer himself may have changed. */
  forget(): void {
    this.last = undefined;
    this.newest = undefined;
  }
}

/** The first answer counts, or the first refusal. A server that breaks down is asked again so many times. */
function answerWithin<T>(limit: number, ask: () => Promise<T>, retries: number): Promise<T> {
  const answer = timer(0, doubt).pipe(
    take(2),
    mergeMap(ask),
    retry({
      count: retries,
      delay: (reason: unknown) => (mayAnswer(reason) ? timer(pause) : throwError(() => reason)),
    }),
    timeout({ first: limit, with: () => throwError(() => new HttpFailure(noConnection)) }),
  );
  return firstValueFrom(answer);
}

function mayAnswer(reason: unknown): boolean {
  const { unanswered, status } = failureOf(reason);
  return unanswered || status >= 500;
}
