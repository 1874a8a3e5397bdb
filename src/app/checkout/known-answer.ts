import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';
import { waitedFor } from '../shell/core/waited-for';

/** In milliseconds: how long a customer who has an answer waits to have it confirmed. */
const patience = 10_000;

/** Without an answer to `read`, `known` still counts: what could be bought a moment ago still can. */
export function readAgain<T>(read: Promise<T>, known: T): Promise<T> {
  return waitedFor(read, patience).catch((reason) => {
    logFailure('Read again')(reason);
    return known;
  });
}

/** A read that a checkout repeats. Where the same question gets no answer any more, the last answer still counts. */
export class KnownAnswer<Question, Answer> {
  private last?: { question: Question; answer: Answer };
  private newest?: Promise<Answer>;

  constructor(private readonly ask: (question: Question) => Promise<Answer>) {}

  async read(question: Question, firstPatience?: number): Promise<Answer> {
    const asked = this.ask(question);
    const { last } = this;
    this.newest = asked;
    const answer =
      last && sameValues(last.question, question)
        ? await readAgain(asked, last.answer)
        : await waitedFor(asked, firstPatience);
    if (asked === this.newest) this.last = { question, answer };
    return answer;
  }

  /** For an answer that the customer himself may have changed. */
  forget(): void {
    this.last = undefined;
  }
}
