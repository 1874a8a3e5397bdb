import { defer, EMPTY, type Observable, repeat, switchMap, timer } from 'rxjs';
import { appIsShown } from '../../device/page-entries';

/**
 * Looks at once, whenever the customer comes back to the app, and then after longer and longer pauses: for what changes
 * without him, such as a payment that he has made in his bank's app. `look` hears how often it was called since he came.
 */
export function lookAgain(look: (timesBefore: number) => Promise<void>): Observable<void> {
  const looks = defer(() => {
    let times = 0;
    return defer(() => look(times++)).pipe(
      repeat({ delay: (count) => timer(1000 * Math.min(2 + count, 30)) }),
    );
  });
  return appIsShown().pipe(switchMap((isShown) => (isShown ? looks : EMPTY)));
}
