import { Directive, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { filter, map, pairwise, startWith, switchMap, timer } from 'rxjs';
import { reaction } from '../core/reaction';
import { sameValues } from '../core/same-values';

/** Ignores taps for a moment after the buttons that it holds have moved by themselves. */
@Directive({
  selector: '[appSteadyTaps]',
  host: { '[style.pointer-events]': "hasJustMoved() ? 'none' : null" },
})
export class SteadyTapsDirective {
  /** What the buttons lead to, in their order. Missing while they are on their way. */
  readonly appSteadyTaps = input.required<readonly unknown[] | undefined>();

  protected readonly hasJustMoved = toSignal(
    toObservable(this.appSteadyTaps).pipe(
      filter((buttons) => buttons !== undefined),
      pairwise(),
      // What is added at the end moves nothing.
      filter(([former, now]) => !sameValues(now.slice(0, former.length), former)),
      switchMap(() =>
        timer(reaction).pipe(
          map(() => false),
          startWith(true),
        ),
      ),
    ),
  );
}
