/*
 * Routes of the product pages and of two product lists, each loading its page's code only when it
 * is visited. The guards on the common parent run for each child, and before the child's own
 * guard. Pages about one product or one pack also require that the screen before has handed it
 * over.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import { codeLoaded } from '../shell/core/code-loaded';
import type { PageLook } from '../shell/core/page-look';
import { handedOver } from './handed-over.guard';

const look: PageLook = { tabBar: false, statusBar: 'white' };
/**
 * `ProductPurchase` takes the selected product for granted when it is constructed, so a page built
 * on it needs this guard on its route.
 */
const productPage = { data: look, canActivate: [handedOver('selectedProduct')] };
const packPage = { data: look, canActivate: [handedOver('selectedPack')] };

/**
 * The parent has an empty path and no component: it adds nothing to the address and exists to put
 * its guards before all the children.
 */
const routes: Routes = [
  {
    path: '',
    canActivateChild: [signedIn, codeLoaded],
    children: [
      // No screen leads here: the pack's page opens it as a sheet.
      {
        path: 'configure-product',
        ...packPage,
        loadComponent: () => import('./pack/configure-product.modal').then((m) => m.ConfigureProductModal),
      },
      {
        path: 'product-category-list',
        // The two lists are not about a single product, so they take neither the guard for a
        // handed-over one nor the look that comes with it.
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
      {
        path: 'product-expand-detail',
        ...productPage,
        loadComponent: () =>
          import('./standard/product-expand-detail.page').then((m) => m.ProductExpandDetailPage),
      },
      {
        path: 'pack-expand-detail',
        ...packPage,
        loadComponent: () => import('./pack/pack-expanded-detail.page').then((m) => m.PackExpandedDetailPage),
      },
      {
        path: 'product-take-pay-detail',
        ...productPage,
        loadComponent: () =>
          import('./campaign/product-take-pay-detail.page').then((m) => m.ProductTakePayDetailPage),
      },
      {
        path: 'product-dover-eletro',
        ...productPage,
        // This page lives in another folder but needs a handed-over product just like its
        // neighbours.
        loadComponent: () =>
          import('../electronics/product-page/dover-eletro.page').then((m) => m.DoverEletroPage),
      },
      {
        path: 'progressive-discount',
        ...productPage,
        loadComponent: () =>
          import('./campaign/progressive-discount.page').then((m) => m.ProgressiveDiscountPage),
      },
      {
        path: 'segmented-product',
        ...productPage,
        loadComponent: () => import('./segmented/segmented-product.page').then((m) => m.SegmentedProductPage),
      },
    ],
  },
];

/**
 * `forChild` adds the routes to the router that the app already has, without providing a second
 * one.
 */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ProductsModule {}
