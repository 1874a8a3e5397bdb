/*
 * Maps the empty path to the wallet page, whose code loads when the route opens.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';

const routes: Routes = [
  { path: '', loadComponent: () => import('./cashback.page').then((m) => m.CashbackPage) },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CashbackPageModule {}
