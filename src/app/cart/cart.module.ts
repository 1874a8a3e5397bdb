import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';

const routes: Routes = [
  {
    path: ':id',
    canActivate: [signedIn],
    loadComponent: () => import('./cart-detail/cart-detail.page').then((m) => m.CartDetailPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CartModule {}
