/*
 * Gives a test the checkout's services in an injector of their own, with the order's reads opened
 * on the given market and cart.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CheckoutReads } from '../app/checkout/checkout-reads';
import { OrderDraft } from '../app/checkout/order-draft';
import { PaymentDraft } from '../app/checkout/payment-draft';
import { CustomerAddresses } from '../app/checkout/salesperson/customer-addresses';

/** What the checkout's page of a cart provides, until the test ends. */
export function checkoutOfCart(market: number, id: number) {
  // Each call makes these four anew; whatever else they inject comes from the TestBed, whose
  // providers must therefore be configured beforehand.
  const page = createEnvironmentInjector(
    [CheckoutReads, CustomerAddresses, PaymentDraft, OrderDraft],
    TestBed.inject(EnvironmentInjector),
  );
  onTestFinished(() => page.destroy());
  const order = page.get(OrderDraft);
  order.reads.open({ marketId: String(market), cartId: String(id), exchangeProduct: 'PROCEED' });
  return { page, order };
}
