import type { Route, Routes } from '@angular/router';
import type { PageLook } from '../../shell/core/page-look';

/** The last segment, the answer about missing products, may be empty: a reload then drops it from the address. */
export function checkoutRoutes(loadComponent: Route['loadComponent']): Routes {
  const data: PageLook = { tabBar: false };
  return [':id/cart/:cartId/:exchangeProduct', ':id/cart/:cartId'].map((path) => ({
    path,
    data,
    loadComponent,
  }));
}
