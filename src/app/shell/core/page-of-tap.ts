import type { Router } from '@angular/router';

/**
 * For a tap whose answer may come late: whether the customer is still on the page on which he tapped, and not on his
 * way to another one. Only from there may the answer lead him on.
 */
export function pageOfTap(router: Router): () => boolean {
  const page = () => router.url.replace(/[?#].*/, '');
  const tappedOn = page();
  return () => page() === tappedOn && !router.currentNavigation();
}
