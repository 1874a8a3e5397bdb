import type { Router } from '@angular/router';
import { filter, firstValueFrom, map, merge, startWith } from 'rxjs';

/**
 * For a tap that opens another page once an answer is there. It is called at the tap, and its result when the
 * answer has come: true while the customer is still on the page on which he tapped, and not on his way to
 * another one.
 *
 *     const isHere = pageOfTap(this.router);
 *     const store = await this.read();
 *     if (isHere()) await this.open(store);
 */
export function pageOfTap(router: Router): () => boolean {
  const currentPage = () => router.url.replace(/[?#].*/, '');
  const pageAtTap = currentPage();
  return () => currentPage() === pageAtTap && !router.currentNavigation();
}

/** What an answer tells, or undefined as soon as its page doesn't show any more. `isHere` comes from `pageOfTap`. */
export function whileHere<T>(
  router: Router,
  isHere: () => boolean,
  answer: Promise<T>,
): Promise<T | undefined> {
  const leaving = router.events.pipe(
    startWith(undefined),
    filter(() => !isHere()),
    map(() => undefined),
  );
  return firstValueFrom(merge(answer, leaving));
}
