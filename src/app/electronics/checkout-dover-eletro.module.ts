import { NgModule } from '@angular/core';
import { type Route, RouterModule, type Routes } from '@angular/router';
import type { PageLook } from '../shell/core/page-look';

const checkout: Route = {
  data: { tabBar: false } satisfies PageLook,
  loadComponent: () =>
    import('./checkout-page/checkout-dover-eletro.page').then((m) => m.CheckoutDoverEletroPage),
};

// The last segment is usually empty, and lost when an address is read from its text.
const routes: Routes = [
  { path: ':id/cart/:cartId', ...checkout },
  { path: ':id/cart/:cartId/:exchangeProduct', ...checkout },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CheckoutDoverEletroModule {}
