import type { ActivatedRouteSnapshot } from '@angular/router';

/** Which page is open, without saying what it shows: "/tabs/market/market-detail/:id". */
export function pageKind(root: ActivatedRouteSnapshot): string {
  const paths: string[] = [];
  for (let route: ActivatedRouteSnapshot | null = root; route; route = route.firstChild) {
    if (route.routeConfig?.path) paths.push(route.routeConfig.path);
  }
  return `/${paths.join('/')}`;
}
