import { signOuts } from './personal-data.service';
import { sameValues } from './same-values';

/** In milliseconds: how long an answer that was read ahead waits for its screen. */
const keptFor = 10_000;

/** A read that may begin before its screen is built, so that the answer travels meanwhile. */
export class ReadAhead<Question, Answer> {
  private early?: { question: Question; answer: Promise<Answer>; until: number; signOuts: number };

  constructor(private readonly ask: (question: Question) => Promise<Answer>) {}

  begin(question: Question): void {
    const answer = this.ask(question);
    // A failure is told by the screen that takes the answer.
    answer.catch(() => undefined);
    this.early = { question, answer, until: Date.now() + keptFor, signOuts: signOuts() };
  }

  /** Only the next read can have the early answer, if it is the same person's same question. */
  read(question: Question): Promise<Answer> {
    const { early } = this;
    this.early = undefined;
    const fresh = early?.signOuts === signOuts() && Date.now() < early.until;
    return fresh && sameValues(early.question, question) ? early.answer : this.ask(question);
  }
}
