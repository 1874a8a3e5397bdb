import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import { coming } from '../shell/widgets/coming';

const search = () => import('./search/search.page').then((m) => m.SearchPage);

const routes: Routes = [
  { path: '', loadComponent: search },
  { path: 'category', pathMatch: 'full', redirectTo: '' },
  { path: 'category/:categoryid', loadComponent: search },
  {
    path: 'market-detail/:id',
    canActivate: [signedIn],
    loadComponent: () =>
      import('../storefront/market-detail/market-detail.page').then((m) => m.MarketDetailPage),
  },
  { path: 'market-detail-forca-de-vendas/:id', canActivate: [signedIn], ...coming('Loja') },
  { path: 'discount-list/:id', canActivate: [signedIn], ...coming('Listas de desconto') },
  {
    path: 'product',
    loadChildren: () => import('../products/products.module').then((m) => m.ProductsModule),
  },
  { path: 'cart-detail', loadChildren: () => import('../cart/cart.module').then((m) => m.CartModule) },
  {
    path: 'checkout',
    loadChildren: () => import('../checkout/checkout-new.module').then((m) => m.CheckoutNewModule),
  },
  { path: 'checkout-dover-eletro/:id/cart/:cartId/:exchangeProduct', ...coming('Finalizar compra') },
  { path: 'checkout-sales-force/:id/cart/:cartId/:exchangeProduct', ...coming('Finalizar compra') },
  { path: 'checkout-sales-force-customer/:id/cart/:cartId/:exchangeProduct', ...coming('Finalizar compra') },
  { path: 'change-payment/:id/cart/:cartId', ...coming('Alterar pagamento') },
  { path: ':market-id/selection/:id', ...coming('Seleção') },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class MarketModule {}
