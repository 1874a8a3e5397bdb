import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { CheckoutVisit } from '../checkout-page/checkout-visit';
import { packagePayment } from '../package-rules';
import { LineOffers } from '../step-one/line-offers';
import { PackagePayments } from './package-payments';

/** A coffee maker and a television of two sellers. The first is paid, and the checkout left before it is posted. */
async function backWhilePaying() {
  const shop = await shopping('marina', 110);
  const [{ id: cartId }] = [
    { item: 136, from: 401 },
    { item: 143, from: 402 },
  ].map((line) =>
    shop.world.putInCart('marina', { ...line, market: 110, quantity: 1, deliveryType: 'delivery' }),
  );
  const [visit, payments] = [TestBed.inject(CheckoutVisit), TestBed.inject(PackagePayments)];
  const enter = () => {
    visit.begin('110', String(cartId));
    return TestBed.inject(LineOffers).open();
  };
  const payFirst = () => {
    const [entry] = visit.packages();
    payments.updatePayments(entry, packagePayment(entry, visit.payments().at(-1), { cvv: '' }));
    return payments.doCheckout(entry);
  };

  const held = Promise.withResolvers<void>();
  const checkout = shop.cartService.checkout.bind(shop.cartService);
  vi.spyOn(shop.cartService, 'checkout').mockImplementation((request) =>
    held.promise.then(() => checkout(request)),
  );
  await enter();
  await payments.open();
  const paying = payFirst();
  await enter();
  const arrive = () => {
    held.resolve();
    return paying;
  };
  return { ...shop, cartId, visit, payments, payFirst, arrive };
}

it('sums up only what is left, when a package was ordered after the cart was read', async () => {
  const { visit, payments, arrive } = await backWhilePaying();
  await arrive();
  await payments.open();

  expect(visit.resume()).toMatchObject({ total_order: '1599.90', total_price: '1624.80' });
});

it('orders a package of a former visit once, and forgets the cart after the last', async () => {
  const { cartService, cartId, world, visit, payments, payFirst, arrive } = await backWhilePaying();
  const removed = vi.spyOn(cartService, 'removeCartFromStorage');
  await payments.open();
  expect(await payFirst()).toBe(false);
  await arrive();
  await vi.waitFor(() => expect(visit.packages()).toHaveLength(1));
  expect(await payFirst()).toBe(true);

  expect(world.ordersOf('marina')).toHaveLength(2);
  await vi.waitFor(() => expect(removed).toHaveBeenCalledWith(String(cartId)));
});
