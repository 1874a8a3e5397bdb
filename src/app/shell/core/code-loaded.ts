import type { CanActivateFn } from '@angular/router';

/**
 * Lets a page of a store in once its code is there. On a slow line that takes seconds, in which the page before it is
 * still in use: what is tapped there is meant for that page's own store.
 */
export const codeLoaded: CanActivateFn = async ({ routeConfig }) => {
  await routeConfig?.loadComponent?.();
  return true;
};
