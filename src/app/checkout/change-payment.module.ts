import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import type { PageLook } from '../shell/core/page-look';

const routes: Routes = [
  {
    path: ':id/cart/:cartId',
    data: { tabBar: false } satisfies PageLook,
    loadComponent: () => import('./change-payment/change-payment.page').then((m) => m.ChangePaymentPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ChangePaymentPageModule {}
