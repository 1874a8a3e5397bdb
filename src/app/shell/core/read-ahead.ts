import { sameValues } from './same-values';

/** In milliseconds: how long an answer that was read ahead waits for its screen. */
const keptFor = 10_000;

/**
 * A read that may begin before its screen is built: `begin` asks the server, and the screen's own `read` gets
 * that answer.
 */
export class ReadAhead<Question, Answer> {
  private early?: { question: Question; answer: Promise<Answer>; until: number };

  constructor(private readonly ask: (question: Question) => Promise<Answer>) {}

  begin(question: Question): void {
    const answer = this.ask(question);
    // `read` hands the same promise to the screen, which hears of a failure there.
    answer.catch(() => undefined);
    this.early = { question, answer, until: Date.now() + keptFor };
  }

  /** Only the first read after `begin` gets the early answer, and only for the same question. */
  read(question: Question): Promise<Answer> {
    const { early } = this;
    this.early = undefined;
    const isUsable = !!early && Date.now() < early.until && sameValues(early.question, question);
    return isUsable ? early.answer : this.ask(question);
  }
}
