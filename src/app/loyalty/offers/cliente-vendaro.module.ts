/*
 * Gives the landing page and the offer list their addresses, and loads the code of each when its
 * address is first opened.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';

const routes: Routes = [
  {
    path: '',
    loadComponent: () => import('./landing/cliente-vendaro.page').then((m) => m.ClienteVendaroPage),
  },
  {
    path: 'productlist-crm',
    loadComponent: () => import('./offer-list/productlist-crm.page').then((m) => m.ProductlistCrmPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ClienteVendaroModule {}
