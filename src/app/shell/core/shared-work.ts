import { untracked } from '@angular/core';
import { signOuts } from './personal-data.service';

interface Running<Answer> {
  answer: Promise<Answer>;
  signOuts: number;
}

/** Work that is asked for again while it runs: all who ask share its answer. */
export class SharedWork<Key, Answer> {
  private readonly running = new Map<Key, Running<Answer>>();

  run(key: Key, work: () => Promise<Answer>): Promise<Answer> {
    const running = this.running.get(key);
    // What somebody who has left was waiting for never ends: whoever comes after him begins anew.
    if (running?.signOuts === untracked(signOuts)) return running.answer;
    const begun = { answer: work(), signOuts: untracked(signOuts) };
    this.running.set(key, begun);
    const end = () => this.running.get(key) === begun && this.running.delete(key);
    begun.answer.then(end, end);
    return begun.answer;
  }

  get isRunning(): boolean {
    return [...this.running.values()].some((running) => running.signOuts === untracked(signOuts));
  }
}
