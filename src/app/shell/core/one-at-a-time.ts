import { type Signal, signal, untracked } from '@angular/core';

interface OneAtATime {
  /** For the button: `[loading]="saving.busy()"`. */
  readonly busy: Signal<boolean>;
  /** Does the work and answers its result; undefined, with nothing done, while the last work still runs. */
  run<T>(work: () => Promise<T>): Promise<T | undefined>;
}

/**
 * For whatever a tap buys, adds, saves or sends: `saving = oneAtATime()`, and `saving.run(() => …)` at each
 * tap. While the work runs, further taps do nothing.
 */
export function oneAtATime(): OneAtATime {
  const busy = signal(false);
  return {
    busy: busy.asReadonly(),
    async run(work) {
      if (untracked(busy)) return undefined;
      busy.set(true);
      try {
        return await work();
      } finally {
        busy.set(false);
      }
    },
  };
}
