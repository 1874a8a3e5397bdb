import { Injector, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { ProductPurchase } from '../../product-pages/product-purchase';
import { ProductOffers } from './product-offers';

const lookups = '/commerce/api/products/market-delivery/';

async function onPageOf(item: number) {
  const shop = await shopping('marina', 110);
  const purchase = { product: signal(await shop.listed(item)), quantity: signal(1), line: signal(undefined) };
  const injector = Injector.create({
    providers: [ProductOffers, { provide: ProductPurchase, useValue: purchase }],
    parent: TestBed.inject(Injector),
  });
  const offers = injector.get(ProductOffers);
  const until = (holds: () => unknown) =>
    vi.waitFor(() => {
      TestBed.tick();
      expect(holds()).toBeTruthy();
    }, 10_000);
  await until(offers.offer);
  return { ...shop, purchase, offers, until };
}

it("never offers a product by another's offers, nor by those of a former address", async () => {
  const { purchase, offers, listed, until, servers } = await onPageOf(136);

  purchase.product.set(await listed(143));
  expect(offers.offer()).toBeUndefined();
  await until(offers.offer);
  expect(offers.offer()).toEqual({ id: 402143, delivery_type: 'delivery' });

  servers.answerNext({ path: lookups, status: 500 });
  offers.selectAddress({ ...offers.chooseAddress()!, id: 12 });
  await until(offers.lookup.error);
  expect(offers.marketDeliveryData()).toBeUndefined();
});

it('asks once for three quick taps, and keeps offers and choice when that fails', async () => {
  const { purchase, offers, until, servers } = await onPageOf(136);
  await offers.selectStore(offers.marketDeliveryData()!.pickup.options[1]);

  servers.answerNext({ path: lookups, status: 500 });
  for (const quantity of [2, 3, 4]) {
    purchase.quantity.set(quantity);
    TestBed.tick();
  }
  await until(offers.lookup.error);

  expect(servers.receivedAt('POST', lookups).map(({ body }) => body)).toMatchObject([
    { items: [{ quantity: 1 }] },
    { items: [{ quantity: 4 }] },
  ]);
  expect(offers.offer()).toEqual({ id: 402136, delivery_type: 'pickup' });
});
