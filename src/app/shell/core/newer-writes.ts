import { sleep } from '../../device/sleep';

/** In milliseconds after a write: so long its server may still answer as before it. */
const longestLag = 5000;
/** In milliseconds, before a read is sent again. Each pause is twice as long as the last one, up to the longest. */
const firstPause = 250;
const longestPause = 1000;

interface Note<Answer> {
  isBehind: (answer: Answer, of?: string) => boolean;
  until: number;
}

/**
 * A read may be a moment behind a write that the server has accepted. So whoever writes notes how an answer looks that
 * doesn't know of it yet, and a read with such an answer is sent again. Some seconds after the write it counts all the same:
 * somebody else may have changed the thing back.
 */
export class NewerWrites<Answer> {
  private readonly notes = new Map<string, Note<Answer>>();

  /** `isBehind` hears what was read, and `of` what. A newer note about the same thing takes this one's place. */
  note(about: string, isBehind: Note<Answer>['isBehind']): void {
    this.notes.set(about, { isBehind, until: performance.now() + longestLag });
  }

  /** What a later write has made true again. */
  forget(about: string): void {
    this.notes.delete(about);
  }

  async read(ask: () => Promise<Answer>, of?: string): Promise<Answer> {
    for (let pause = firstPause; ; pause = Math.min(2 * pause, longestPause)) {
      const sentAt = performance.now();
      const answer = await ask();
      const isBehind = [...this.notes.values()].some(
        (note) => sentAt < note.until && note.isBehind(answer, of),
      );
      if (!isBehind) return answer;
      await sleep(pause);
    }
  }
}
