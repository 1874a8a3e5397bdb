import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';
import { waitedFor } from '../shell/core/waited-for';

/** In milliseconds: how long a customer who has an answer waits to have it confirmed. */
const patience = 10_000;
/** In milliseconds. */
const countsFor = 600_000;

/** Without an answer to `read`, `known` still counts: what could be bought a moment ago still can. */
export function readAgain<T>(read: Promise<T>, known: T): Promise<T> {
  return waitedFor(read, patience).catch((reason) => {
    logFailure('Read again')(reason);
    return known;
  });
}

/**
 * A read that a checkout repeats. Where the same question gets no answer any more, the last answer goes on counting for
 * ten minutes. `askedAt` tells how old it is: no order leaves on an old amount.
 */
export class KnownAnswer<Question, Answer> {
  private last?: { question: Question; answer: Answer; askedAt: number };
  private newest?: Promise<Answer>;

  constructor(private readonly ask: (question: Question) => Promise<Answer>) {}

  /** When the server was asked for the answer that counts; 0 while there is none. */
  get askedAt(): number {
    return this.last?.askedAt ?? 0;
  }

  async read(question: Question, firstPatience?: number): Promise<Answer> {
    const askedAt = Date.now();
    const asked = this.ask(question).catch((reason) => this.askOnceMore(question, reason));
    this.newest = asked;
    const { last } = this;
    const counts = last && sameValues(last.question, question) && askedAt - last.askedAt < countsFor;
    try {
      const answer = await waitedFor(asked, counts ? patience : firstPatience);
      if (asked === this.newest) this.last = { question, answer, askedAt };
      return answer;
    } catch (reason) {
      if (counts) {
        logFailure('Read again')(reason);
        return last.answer;
      }
      if (asked === this.newest) this.last = undefined;
      throw reason;
    }
  }

  /** For an answer that the customer himself may have changed. */
  forget(): void {
    this.last = undefined;
  }

  /** A server that breaks down once mostly answers the second time. The HTTP client repeats only what got no answer. */
  private askOnceMore(question: Question, reason: unknown): Promise<Answer> {
    const { status } = failureOf(reason);
    if (status < 500) throw reason;
    return this.ask(question);
  }
}
