import type { CanActivateFn } from '@angular/router';

/**
 * Guards the route of a store's page: the app enters the store only when the page's code has loaded. On a
 * slow line the code takes seconds. What the customer taps until then, on the former page, is meant for the
 * former store.
 */
export const codeLoaded: CanActivateFn = async ({ routeConfig }) => {
  await routeConfig?.loadComponent?.();
  return true;
};
