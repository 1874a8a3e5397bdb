import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';
import { longestWait, waitedFor } from '../shell/core/waited-for';

/** In milliseconds: how long a customer who has an answer waits for a silent server to confirm it. */
const patience = 10_000;
/** In milliseconds: then a request may have got lost, and another one is sent beside it. */
const doubt = 4000;
/** In milliseconds: how long a server that breaks down is asked again for an answer that is known already. */
const persistence = 20_000;
/** In milliseconds, between two questions. */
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
 * A read that a checkout repeats. Where nothing comes, the last answer to the same question goes on counting for ten
 * minutes. Meanwhile a server that breaks down is asked again for longer, since its answer may have changed. Without
 * such an answer it is asked only once more, and only if it broke down at once.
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
    const asked = counts
      ? this.askFor(persistence, question, patience)
      : this.askFor(pause, question, firstPatience);
    this.newest = asked;
    try {
      const answer = await asked;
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

  /** The first answer counts. */
  private askTwice(question: Question): Promise<Answer> {
    return new Promise<Answer>((resolve, reject) => {
      const ask = () => this.ask(question).then(resolve, reject);
      const timer = setTimeout(() => void ask(), doubt);
      void ask().then(() => clearTimeout(timer));
    });
  }

  /** Asks again for so long, unless the server refuses to answer or stays silent beyond the limit. */
  private async askFor(time: number, question: Question, limit = longestWait): Promise<Answer> {
    const end = Date.now() + time;
    for (;;) {
      const before = Date.now();
      try {
        return await waitedFor(this.askTwice(question), limit);
      } catch (reason) {
        const { status, unanswered } = failureOf(reason);
        const mayAnswer = unanswered ? Date.now() - before < limit : status >= 500;
        if (!mayAnswer || Date.now() >= end) throw reason;
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    }
  }
}
