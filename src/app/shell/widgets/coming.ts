import type { Route } from '@angular/router';

/** The page of a route whose area isn't built yet: replace the call by the page's `loadComponent`. */
export function coming(title: string): Pick<Route, 'loadComponent' | 'data'> {
  return { loadComponent: () => import('./coming.page').then((m) => m.ComingPage), data: { title } };
}
