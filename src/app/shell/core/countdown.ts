import { map, type Observable, takeWhile, timer } from 'rxjs';

/** The whole seconds left, each second, down to 0. Time that the phone slept through counts too. */
export function countdown(seconds: number): Observable<number> {
  const end = Date.now() + seconds * 1000;
  return timer(0, 1000).pipe(
    map(() => Math.max(0, Math.round((end - Date.now()) / 1000))),
    takeWhile((left) => left > 0, true),
  );
}
