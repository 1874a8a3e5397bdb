import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { shopping } from '../../../testing/test-shop';
import { CheckoutDoverService } from '../checkout-dover.service';
import { packagePayment } from '../package-rules';
import { LineOffers } from '../step-one/line-offers';
import { CartPackages } from './cart-packages';
import { PackagePayments } from './package-payments';

/** A coffee maker and a television of two sellers. */
async function twoPackages() {
  const shop = await shopping('marina', 110);
  const [{ id: cartId }] = [
    { item: 136, from: 401 },
    { item: 143, from: 402 },
  ].map((line) =>
    shop.world.putInCart('marina', { ...line, market: 110, quantity: 1, deliveryType: 'delivery' }),
  );
  const visit = TestBed.inject(CheckoutDoverService);
  const payments = TestBed.inject(PackagePayments);
  const enter = () => {
    visit.begin('110', String(cartId));
    return TestBed.inject(LineOffers).open();
  };
  const pay = (index: number) => {
    const entry = visit.packages()[index];
    payments.updatePayments(entry, packagePayment(entry, visit.payments().at(-1), { cvv: '' }));
    return payments.doCheckout(entry);
  };
  await enter();
  return { ...shop, cartId, visit, payments, enter, pay };
}

/** The first package is paid, and the checkout left before its post arrives. */
async function backWhilePaying() {
  const shop = await twoPackages();
  const { cartService, payments, enter, pay } = shop;
  const held = Promise.withResolvers<void>();
  const checkout = cartService.checkout.bind(cartService);
  const posting = vi
    .spyOn(cartService, 'checkout')
    .mockImplementation((request) => held.promise.then(() => checkout(request)));
  await payments.open();
  const paying = pay(0);
  await vi.waitFor(() => expect(posting).toHaveBeenCalled(), 4000);
  await enter();
  const arrive = () => {
    held.resolve();
    return paying;
  };
  return { ...shop, payFirst: () => pay(0), arrive };
}

it('sums up only what is left, when a package was ordered after the cart was read', async () => {
  const { visit, payments, arrive } = await backWhilePaying();
  const total = visit.cart()?.total_price;
  await arrive();
  expect(visit.cart()?.total_price).toBe(total);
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

it.each([
  { back: 'delivery', status: 201, toast: 'Pedido realizado! Pague o Pix em Meus pedidos.' },
  { back: 'delivery', status: 400, toast: 'Pagamento não autorizado' },
  { back: 'payment', status: 201, ordered: 1 },
  { back: 'payment', status: 400, refusal: 'Pagamento não autorizado' },
])(
  'tells who came back to the $back step once how his package ended: $status',
  async ({ back, status, toast, ordered = 0, refusal }) => {
    const { servers, customToast, visit, payments, arrive } = await backWhilePaying();
    if (back === 'payment') await payments.open();
    if (status === 400)
      servers.answerNext({ path: '*/checkout/', status, body: { detail: 'Pagamento não autorizado' } });
    await arrive();

    // A page that shows the result tells it again to who leaves within this time.
    await new Promise((resolve) => setTimeout(resolve, 1600));
    expect(customToast.mock.calls.map(([, text]) => text)).toEqual(toast ? [toast] : []);
    expect(visit.finishedPackages()).toHaveLength(ordered);
    expect(Object.values(TestBed.inject(CartPackages).refusals()).filter(Boolean)).toEqual(
      refusal ? [refusal] : [],
    );
  },
);

it('keeps the whole cart as it is while one of its packages is being ordered', async () => {
  const { changes, visits, arrive } = await backWhilePaying();
  const send = vi.fn();
  const change = () => changes.now({ buyer: visits.buyer(), about: { name: 'a line' } }, send);
  expect([await change(), send.mock.calls]).toEqual([false, []]);
  await arrive();
  expect([await change(), send.mock.calls.length]).toEqual([true, 1]);
});

it('reads only the package again that is paid, and takes in a new one', async () => {
  const { world, servers, customToast, visit, payments, pay } = await twoPackages();
  await payments.open();
  const [, television] = visit.packages();
  for (const item of [136, 143]) world.item(item).low_price = world.item(item).price += 10;
  world.putInCart('marina', { market: 110, item: 137, from: 401, quantity: 1, deliveryType: 'pickup' });
  const total = () => customToast.mock.lastCall?.[1]?.match(/R\$ [\d.,]+\d/)?.[0];

  expect(await pay(0)).toBe(false);
  expect(total()).toBe('R$ 164,80');
  expect(visit.packages()[1]).toEqual(television);
  expect(visit.packages().map((entry) => entry.package_name)).toEqual(['Pacote 1', 'Pacote 2', 'Pacote 3']);
  await vi.waitFor(() => expect(visit.packages()[2].market_delivery).toBeTruthy());

  servers.answerNext({ path: '*/market-delivery/', status: 500 });
  expect([await pay(1), total()]).toEqual([false, undefined]);
  expect(visit.packages()[1]).toMatchObject({ total_price: television.total_price });
  expect([await pay(1), total()]).toEqual([false, 'R$ 1.834,80']);
  world.item(137).low_price = 300;
  expect([await pay(2), total()]).toEqual([false, 'R$ 300,00']);
  expect([await pay(0), await pay(1)]).toEqual([true, true]);
});

it('offers no paid package again when a late split still names it, under another id', async () => {
  const { cartService, cartId, visit, payments, pay } = await twoPackages();
  const carts = await cartService.split(String(cartId));
  let splits = 0;
  vi.spyOn(cartService, 'split').mockImplementation(() => {
    splits += 10;
    return Promise.resolve(carts.map((cart) => ({ ...cart, id: cart.id + splits })));
  });
  const checkout = vi.spyOn(cartService, 'checkout').mockResolvedValue(501);
  const removed = vi.spyOn(cartService, 'removeCartFromStorage');
  await payments.open();

  expect([await pay(0), await pay(0)]).toEqual([true, true]);
  expect(visit.packages()).toEqual([]);
  expect(checkout).toHaveBeenCalledTimes(2);
  await vi.waitFor(() => expect(removed).toHaveBeenCalledWith(String(cartId)));
});

it('asks for the offers of a package beside its amounts, so that slow answers add up to no refusal', async () => {
  const { servers, payments, pay } = await twoPackages();
  await payments.open();
  const offers = () => servers.receivedAt('POST', '*/market-delivery/').length;
  const before = offers();
  servers.answerNext({ path: '*/split', delay: 3000 });
  const paying = pay(0);
  await vi.waitFor(() => expect(offers()).toBe(before + 1), 2500);
  expect(await paying).toBe(true);
});

it('drops a package whose cart was closed on another phone, and says so', async () => {
  const { cartService, cartId, customToast, visit, payments, pay } = await twoPackages();
  await payments.open();
  const [, television] = visit.packages();
  await cartService.clear(cartId);
  expect(await pay(0)).toBe(false);
  expect(visit.packages()).toEqual([television]);
  expect(customToast.mock.lastCall?.[1]).toContain('Este pacote não está mais no carrinho.');
});

it('sends nothing to the only address once that was deleted on another phone', async () => {
  const { world, servers, visit, payments, pay } = await twoPackages();
  await payments.open();
  world.person('marina').addresses.length = 0;
  expect([await pay(0), visit.chooseAddress(), servers.receivedAt('POST', '/commerce/cart/*')]).toEqual([
    false,
    undefined,
    [],
  ]);
});

it('names the same instalments once missing offers are there again', async () => {
  const { servers, visit, payments } = await twoPackages();
  await payments.open();
  const [entry] = visit.packages();
  const card = visit.payments().find(({ provider }) => provider === 'cielo');
  payments.updatePayments(entry, packagePayment(entry, card, { installments: 3, cvv: '123' }));
  const terms = () => visit.packages()[0].payments;
  expect(terms()).toMatchObject({ installments: 3, price: '51.60' });

  servers.answerNext({ path: '*/market-delivery/', status: 200, body: {} });
  expect(await payments.doCheckout(entry)).toBe(false);
  expect(terms()).toMatchObject({ price: '43.30' });
  await TestBed.inject(CartPackages).getMarketDelivery(visit.packages()[0]);
  expect(terms()).toMatchObject({ installments: 3, price: '51.60' });
});

it('lowers the instalments that were chosen to what a new price allows, and says so first', async () => {
  const { world, servers, customToast, visit, payments } = await twoPackages();
  await payments.open();
  const [entry] = visit.packages();
  const card = visit.payments().find(({ provider }) => provider === 'cielo');
  payments.updatePayments(entry, packagePayment(entry, card, { installments: 10, cvv: '123' }));
  world.item(136).price = 30;
  servers.answerNext({ path: '*/installments/', status: 200, body: { cielo: 3 }, times: 2 });

  expect(await payments.doCheckout(entry)).toBe(false);
  expect(customToast.mock.lastCall?.[1]).toContain('R$ 54,90');
  expect(visit.packages()[0].payments).toMatchObject({ amount: 30, installments: 3, price: '18.30' });
  expect(await payments.doCheckout(entry)).toBe(true);
  expect(visit.finishedPackages()[0].payments).toMatchObject({ installments: 3 });
  expect(visit.finishedPackages()[0].payments).not.toHaveProperty('cvv');
});

it('lets go of a package when the checkout is left while its amounts are read', async () => {
  const { servers, world, customToast, visit, payments, enter, pay } = await twoPackages();
  await payments.open();
  world.item(136).price += 10;
  servers.answerNext({ path: '*/split', delay: 500 });
  const paying = pay(0);
  const splits = () => servers.receivedAt('POST', '*/split').length;
  await vi.waitFor(() => expect(splits()).toBe(2), 4000);
  const address = vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/tabs/menu');
  visit.end();
  expect(await paying).toBe(false);
  expect(customToast).toHaveBeenCalledOnce();
  address.mockRestore();

  await enter();
  await payments.open();
  expect(await pay(0)).toBe(true);
});
