import type { Params } from '@angular/router';
import type { User } from './user.model';

/**
 * The page that a guest asked for before he had to sign in. It comes from the address, which anybody can write, so only
 * a page of the app counts.
 */
export function nextPage(next: unknown): string | undefined {
  return typeof next === 'string' && /^\/(?!\/)[^\\\s]*$/.test(next) ? next : undefined;
}

/** Where somebody goes on who has just signed in. `next` is the page that a guest asked for. */
export function pageAfterSignIn(user: User | null, next: unknown): string {
  const page = nextPage(next);
  if (user?.is_completed && user.phone_verified) return page ?? '/tabs/profile';
  const { queryParams } = withNext(page, { phoneNotVerified: true });
  return `/tabs/profile/detail?${new URLSearchParams(queryParams)}`;
}

/** The query parameters that hand the guest's page on to the next screen. */
export function withNext(next: unknown, others: Params = {}): { queryParams: Params } {
  const page = nextPage(next);
  return { queryParams: page ? { ...others, next: page } : others };
}
