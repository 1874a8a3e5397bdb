import { computed, type Signal, signal, untracked } from '@angular/core';
import { signOuts } from './personal-data.service';

interface OneAtATime {
  /** For the button: `[loading]="saving.busy()"`. */
  readonly busy: Signal<boolean>;
  /** Does the work and answers its result; undefined, with nothing done, while the last work still runs. */
  run<T>(work: () => Promise<T>): Promise<T | undefined>;
}

/**
 * For whatever a tap buys, adds, saves or sends: `saving = oneAtATime()`, and `saving.run(() => …)` at each
 * tap. While the work runs, further taps do nothing. A sign-out frees the button for the next customer.
 */
export function oneAtATime(): OneAtATime {
  const running = signal<{ signOuts: number } | null>(null);
  // The work of a customer who has signed out may never end, since his answers are dropped: it no longer counts.
  const busy = computed(() => running()?.signOuts === signOuts());
  return {
    busy,
    async run(work) {
      if (untracked(busy)) return undefined;
      const thisRun = { signOuts: untracked(signOuts) };
      running.set(thisRun);
      try {
        return await work();
      } finally {
        // After a sign-out the next customer's work may run already.
        if (running() === thisRun) running.set(null);
      }
    },
  };
}
