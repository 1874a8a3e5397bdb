import { computed, type Signal, signal, untracked } from '@angular/core';
import { signOuts } from './personal-data.service';

interface OneAtATime {
  /** For the button: `[loading]="saving.busy()"`. */
  readonly busy: Signal<boolean>;
  /** Does the work, or nothing while the last one still runs. */
  run<T>(work: () => Promise<T>): Promise<T | undefined>;
}

/** One tap, one effect. */
export function oneAtATime(): OneAtATime {
  const running = signal<{ signOuts: number } | null>(null);
  // The work of somebody who left may wait for ever: his answers are dropped.
  const busy = computed(() => running()?.signOuts === signOuts());
  return {
    busy,
    async run(work) {
      if (untracked(busy)) return undefined;
      const turn = { signOuts: untracked(signOuts) };
      running.set(turn);
      try {
        return await work();
      } finally {
        if (running() === turn) running.set(null);
      }
    },
  };
}
