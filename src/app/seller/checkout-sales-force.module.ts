/*
 * Hands the shared route builder a loader for the sales page, whose code is fetched by a dynamic
 * import when that loader is called.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { checkoutRoutes } from './wholesale-checkout/checkout-routes';

const routes = checkoutRoutes(() =>
  import('./checkout-sales-force/checkout-sales-force.page').then((m) => m.CheckoutSalesForcePage),
);

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CheckoutSalesForceModule {}
