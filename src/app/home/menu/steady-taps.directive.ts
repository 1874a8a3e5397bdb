import { Directive, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, map, skip, startWith, switchMap, timer } from 'rxjs';
import { reaction } from '../../shell/core/reaction';

/** Ignores taps for a moment after the cards that it holds have changed by themselves. */
@Directive({
  selector: '[appSteadyTaps]',
  host: { '[style.pointer-events]': "hasJustChanged() ? 'none' : null" },
})
export class SteadyTapsDirective {
  /** What the cards lead to, in their order. Missing while the first ones are on their way. */
  readonly appSteadyTaps = input.required<string | undefined>();

  protected readonly hasJustChanged = toSignal(
    toObservable(this.appSteadyTaps).pipe(
      filter((cards) => cards !== undefined),
      distinctUntilChanged(),
      skip(1),
      switchMap(() =>
        timer(reaction).pipe(
          map(() => false),
          startWith(true),
        ),
      ),
    ),
  );
}
