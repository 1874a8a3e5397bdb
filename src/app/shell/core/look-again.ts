import { defer, EMPTY, type Observable, repeat, switchMap, timer } from 'rxjs';
import { appIsShown } from '../../device/page-entries';

/**
 * Looks at once, whenever the customer comes back to the app, and then after longer and longer pauses: for what changes
 * without him, such as a payment that he has made in his bank's app.
 */
export function lookAgain(look: () => Promise<void> | void): Observable<void> {
  const looks = defer(async () => look()).pipe(
    repeat({ delay: (count) => timer(1000 * Math.min(2 + count, 30)) }),
  );
  return appIsShown().pipe(switchMap((isShown) => (isShown ? looks : EMPTY)));
}
