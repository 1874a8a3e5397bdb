/*
 * Builds the child routes of this checkout, with its page behind a dynamic import so that the
 * page's code loads when the route needs it.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { checkoutRoutes } from './wholesale-checkout/checkout-routes';

const routes = checkoutRoutes(() =>
  import('./checkout-sales-force-customer/checkout-sales-force-customer.page').then(
    (m) => m.CheckoutSalesForceCustomerPage,
  ),
);

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CheckoutSalesForceCustomerModule {}
