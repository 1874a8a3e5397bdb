import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import { coming } from '../shell/widgets/coming';

const routes: Routes = [
  {
    path: '',
    canActivateChild: [signedIn],
    children: [
      { path: 'configure-product', ...coming('Kit') },
      {
        path: 'product-category-list',
        loadComponent: () =>
          import('../storefront/product-category-list/product-category-list.page').then(
            (m) => m.ProductCategoryListPage,
          ),
      },
      {
        path: 'product-list-search',
        loadComponent: () =>
          import('../storefront/product-list-search/product-list-search.page').then(
            (m) => m.ProductListSearchPage,
          ),
      },
      { path: 'product-expand-detail', ...coming('Produto') },
      { path: 'pack-expand-detail', ...coming('Kit') },
      { path: 'product-take-pay-detail', ...coming('Produto') },
      { path: 'product-dover-eletro', ...coming('Produto') },
      { path: 'progressive-discount', ...coming('Produto') },
      { path: 'segmented-product', ...coming('Produto') },
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ProductsModule {}
