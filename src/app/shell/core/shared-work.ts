import { untracked } from '@angular/core';
import { signOuts } from './personal-data.service';

interface Running<Answer> {
  answer: Promise<Answer>;
  signOuts: number;
}

/**
 * For a read that several callers may ask for at once: while the work for a key runs, all who ask with that
 * key get its answer. After a sign-out it begins anew.
 */
export class SharedWork<Key, Answer> {
  private readonly running = new Map<Key, Running<Answer>>();

  run(key: Key, work: () => Promise<Answer>): Promise<Answer> {
    const running = this.running.get(key);
    if (running && isOfPresentCustomer(running)) return running.answer;
    const begun = { answer: work(), signOuts: untracked(signOuts) };
    this.running.set(key, begun);
    const end = () => {
      // After a sign-out the next customer's work may stand here.
      if (this.running.get(key) === begun) this.running.delete(key);
    };
    begun.answer.then(end, end);
    return begun.answer;
  }

  get isRunning(): boolean {
    return [...this.running.values()].some(isOfPresentCustomer);
  }
}

/** The work of a customer who has signed out may never end, since his answers are dropped. */
function isOfPresentCustomer(work: Running<unknown>): boolean {
  return work.signOuts === untracked(signOuts);
}
