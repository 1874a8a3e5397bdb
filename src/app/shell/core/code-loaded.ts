import type { CanActivateFn } from '@angular/router';

/**
 * Guards the route of a store's page: the app enters the store only when the page's code has loaded. On a
 * slow line that takes seconds, in which the customer still taps on the page before it, and means that page's
 * store.
 */
export const codeLoaded: CanActivateFn = async ({ routeConfig }) => {
  await routeConfig?.loadComponent?.();
  return true;
};
