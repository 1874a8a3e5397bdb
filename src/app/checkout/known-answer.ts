import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';
import { waitedFor } from '../shell/core/waited-for';

/** In milliseconds: how long a customer who has an answer waits to have it confirmed. */
const patience = 10_000;
/** In milliseconds: the pause before a server that has broken down is asked once more. */
const pause = 700;
/** In milliseconds: so long a last known answer counts where the server gives no other. */
export const countsFor = 600_000;

/** Without an answer to `read`, `known` still counts: what could be bought a moment ago still can. */
export function readAgain<T>(read: Promise<T>, known: T): Promise<T> {
  return waitedFor(read, patience).catch((reason) => {
    logFailure('Read again')(reason);
    return known;
  });
}

/**
 * A read that a checkout repeats. A server that breaks down is asked once more, and where an answer is known, as long as
 * a customer waits. Where it stays silent, the last answer to the same question goes on counting for ten minutes.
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
    const { last } = this;
    const counts = last && sameValues(last.question, question) && askedAt - last.askedAt < countsFor;
    const asked = this.askUntil(askedAt + (counts ? patience : pause), question);
    this.newest = asked;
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

  private async askUntil(end: number, question: Question): Promise<Answer> {
    for (;;) {
      try {
        return await this.ask(question);
      } catch (reason) {
        const { status, unanswered } = failureOf(reason);
        if ((status < 500 && !unanswered) || Date.now() >= end) throw reason;
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    }
  }
}
