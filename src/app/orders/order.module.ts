/*
 * Maps the addresses below the orders' path to pages, each imported only when its route is first
 * opened. All but the list ask the `signedIn` guard first.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import type { PageLook } from '../shell/core/page-look';

/**
 * `:id` takes exactly one segment: "saved/101" can't match it, but a bare "saved" would be read as
 * an id.
 */
const routes: Routes = [
  { path: '', loadComponent: () => import('./order-list/order-list.page').then((m) => m.OrderListPage) },
  {
    path: 'rate/:id',
    canActivate: [signedIn],
    data: { statusBar: 'white' } satisfies PageLook,
    loadComponent: () => import('./order-review/order-review.page').then((m) => m.OrderReviewPage),
  },
  {
    path: 'saved/:id',
    canActivate: [signedIn],
    // This id is a store's, which the page hands to `getSaved`.
    loadComponent: () => import('./order-saved-list/order-saved-list.page').then((m) => m.OrderSavedListPage),
  },
  {
    path: ':id',
    canActivate: [signedIn],
    loadComponent: () => import('./order-detail/order-detail.page').then((m) => m.OrderDetailPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class OrderModule {}
