import type { Params } from '@angular/router';

/**
 * The page that a guest asked for before he had to sign in. It comes from the address, which anybody can write, so only
 * a page of the app counts.
 */
export function nextPage(next: unknown): string | undefined {
  return typeof next === 'string' && /^\/(?!\/)[^\\\s]*$/.test(next) ? next : undefined;
}

/** The query parameters that hand the guest's page on to the next screen. */
export function withNext(next: unknown, others: Params = {}): { queryParams: Params } {
  const page = nextPage(next);
  return { queryParams: page ? { ...others, next: page } : others };
}
