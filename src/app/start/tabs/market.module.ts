import { NgModule } from '@angular/core';
import { type Route, RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../../account/auth.guard';
import { codeLoaded } from '../../shell/core/code-loaded';
import type { PageLook } from '../../shell/core/page-look';

const alone: PageLook = { tabBar: false, statusBar: 'white', inStore: 'id' };
/** Shows the customer whom a salesperson serves. */
const served: PageLook = { ...alone, personal: true };
const checkout: Route = {
  data: { inStore: 'id', personal: true } satisfies PageLook,
  canActivateChild: [signedIn],
};

const search = () => import('../../storefront/search/search.page').then((m) => m.SearchPage);

const routes: Routes = [
  { path: '', loadComponent: search },
  { path: 'category', pathMatch: 'full', redirectTo: '' },
  { path: 'category/:categoryid', loadComponent: search },
  {
    path: 'market-detail/:id',
    data: alone,
    canActivate: [signedIn, codeLoaded],
    loadComponent: () =>
      import('../../storefront/market-detail/market-detail.page').then((m) => m.MarketDetailPage),
  },
  {
    path: 'market-detail-forca-de-vendas/:id',
    data: served,
    canActivate: [signedIn, codeLoaded],
    loadComponent: () => import('../../seller/front/wholesale-front.page').then((m) => m.WholesaleFrontPage),
  },
  {
    path: 'discount-list/:id',
    data: served,
    canActivate: [signedIn],
    loadComponent: () => import('../../seller/discounts/discount-list.page').then((m) => m.DiscountListPage),
  },
  {
    path: 'product',
    data: { ...alone, inStore: 'marketId' } satisfies PageLook,
    loadChildren: () => import('../../product-pages/products.module').then((m) => m.ProductsModule),
  },
  {
    path: 'cart-detail',
    data: alone,
    loadChildren: () => import('../../cart/cart.module').then((m) => m.CartModule),
  },
  {
    path: 'checkout',
    ...checkout,
    loadChildren: () => import('../../checkout/checkout-new.module').then((m) => m.CheckoutNewModule),
  },
  {
    path: 'checkout-dover-eletro',
    ...checkout,
    loadChildren: () =>
      import('../../electronics/checkout-dover-eletro.module').then((m) => m.CheckoutDoverEletroModule),
  },
  {
    path: 'checkout-sales-force',
    ...checkout,
    loadChildren: () =>
      import('../../seller/checkout-sales-force.module').then((m) => m.CheckoutSalesForceModule),
  },
  {
    path: 'checkout-sales-force-customer',
    ...checkout,
    loadChildren: () =>
      import('../../seller/checkout-sales-force-customer.module').then(
        (m) => m.CheckoutSalesForceCustomerModule,
      ),
  },
  {
    path: 'change-payment',
    ...checkout,
    loadChildren: () => import('../../checkout/change-payment.module').then((m) => m.ChangePaymentPageModule),
  },
  // Last: its addresses begin with a store's id, which would match any word.
  {
    path: '',
    data: { inStore: 'market-id' } satisfies PageLook,
    loadChildren: () => import('../../loyalty/selection/campaigns.module').then((m) => m.CampaignsModule),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class MarketModule {}
