import { NgModule } from '@angular/core';
import { type Route, RouterModule, type Routes } from '@angular/router';
import type { PageLook } from '../shell/core/page-look';

const checkout: Route = {
  data: { tabBar: false } satisfies PageLook,
  loadComponent: () => import('./checkout-new/checkout-new.page').then((m) => m.CheckoutNewPage),
};
const done: PageLook = { tabBar: false, statusBar: 'ground', inStore: 'marketId' };
const sold: Route = {
  data: done,
  loadComponent: () => import('./success/success-seller.page').then((m) => m.SuccessSellerPage),
};

// An empty last segment is lost when an address is read from its text: each such route has a shorter twin.
const routes: Routes = [
  { path: ':id/cart/:cartId', ...checkout },
  { path: ':id/cart/:cartId/:exchangeProduct', ...checkout },
  { path: ':id/cart/:cartId/:exchangeProduct/:popupAddress', ...checkout },
  // Without a cart there is nothing to pay.
  { path: '', pathMatch: 'full', redirectTo: '/tabs/market' },
  {
    path: 'checkout-success/:marketId/:id/:user/:showPixQrcode',
    data: done,
    loadComponent: () => import('./success/success.page').then((m) => m.SuccessPage),
  },
  { path: 'checkout-success-seller/:marketId/:id/:user/:showPixQrcode', ...sold },
  { path: 'checkout-success-seller/:marketId/:id/:user/:showPixQrcode/:order_number_sequential?', ...sold },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CheckoutNewModule {}
