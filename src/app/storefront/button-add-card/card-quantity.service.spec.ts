import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { AddingService } from '../../cart/adding.service';
import { lineAmount } from '../../cart/cart-item/line-amounts';
import { CartService } from '../../cart/cart.service';
import { cartLine, productLine } from '../../cart/change-subject';
import { currentPrice } from '../../products/current-price';
import { PriceVariationService } from '../../products/price-variation.service';
import type { Product } from '../../products/product.model';
import { ModalController } from '../../shell/core/modal-controller';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import { cardFaces } from '../product-list-item/card-faces';
import { CardQuantityService } from './card-quantity.service';

it.each([
  { store: 106, item: 36, quantities: [6, 5, 7, 1], prices: [8.19, 8.99, 8.19, 8.99] },
  { store: 106, item: 36, quantities: [5, 6], prices: [8.99, 8.19] },
  { store: 106, item: 98, quantities: [1, 3], prices: [5.19, 5.19] },
  { store: 106, item: 99, quantities: [6], prices: [4.99] },
  { store: 108, item: 38, quantities: [2, 24, 23, 40], prices: [2.19, 1.89, 2.19, 1.89] },
  { store: 101, item: 36, quantities: [6], prices: [8.99] },
  { store: 101, item: 31, quantities: [5, 6, 5], prices: [7.99, 7.29, 7.99] },
])(
  'a card shows what the cart holds: $quantities of item $item in store $store',
  async ({ store, item, quantities, prices }) => {
    TestBed.overrideProvider(ModalController, { useValue: {} });
    const { listed, visits, changes, world } = await shopping('marina', store);
    const cards = TestBed.inject(CardQuantityService);
    const product = await listed(item);
    const seen = [];
    for (const quantity of quantities) {
      const shown = () => currentPrice(cards.priced(product, visits.buyer()), visits.buyer());
      await cards.updateQuantity(product, quantity);
      const promised = shown();
      await changes.settled();
      const [line] = world.cartsOf('marina', store).flatMap(({ items }) => items);
      expect([line.quantity, line.price, line.price]).toEqual([quantity, promised, shown()]);
      seen.push(promised);
    }
    expect(seen).toEqual(prices);
  },
);

it('begins a new cart in place of one that was emptied elsewhere, at its campaign price', async () => {
  TestBed.overrideProvider(ModalController, { useValue: {} });
  const { listed, cartService, changes, world } = await shopping('marina', 106);
  const cards = TestBed.inject(CardQuantityService);
  const product = await listed(36);
  world.putInCart('marina', { market: 106, item: 36, quantity: 5 });
  await cartService.cartLoad();
  world.carts.length = 0;
  await cards.updateQuantity(product, 6);
  await changes.settled();
  expect(world.cart('marina', 106).items).toMatchObject([{ quantity: 6, price: 8.19 }]);
});

it('counts on from what was added or changed elsewhere, though the carts are yet to be read', async () => {
  TestBed.overrideProvider(ModalController, { useValue: {} });
  const { listed, visits, cartService, changes, servers, world } = await shopping();
  const cards = TestBed.inject(CardQuantityService);
  const product = await listed(1);
  const buyer = visits.buyer();
  const line = () => world.cart('marina', 101).items[0];
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  servers.answerNext({ path: '/commerce/api/cart/market/*', delay: 300 });
  const products = [{ id: product.id, quantity: 3 }];
  const adding = changes.once({ buyer, about: productLine(product), more: 3 }, products, () =>
    cartService.add(buyer, { products }),
  );
  expect(cards.quantityOf(product)).toBe(3);
  await cards.updateQuantity(product, 4);
  expect(cards.quantityOf(product)).toBe(4);
  await adding;
  await changes.settled();
  expect([line().quantity, cards.quantityOf(product)]).toEqual([6, 6]);

  const { id } = line();
  changes.later({ buyer, about: cartLine({ id }), quantity: 5 }, ([cart]) =>
    cartService.update(cart.id, { id, quantity: 5 }),
  );
  expect(cards.quantityOf(product)).toBe(5);
});

it.each([
  { why: 'the trash takes back the last taps', services: [], isTakenBack: true, held: 5 },
  { why: 'the carts arrive with the question about services', services: [2], held: 6 },
  { why: 'they arrive, and no service is chosen', services: [2], chosen: [], held: 6 },
])(
  'a line that its card could not show yet keeps its units: $why',
  async ({ services, chosen = services, isTakenBack, held }) => {
    TestBed.overrideProvider(ModalController, { useValue: {} });
    const { listed, cartService, changes, world } = await shopping();
    const cards = TestBed.inject(CardQuantityService);
    vi.spyOn(TestBed.inject(AddingService), 'askServices').mockImplementation(async () => {
      await cartService.cartLoad();
      return chosen;
    });
    const product = { ...(await listed(56)), additionals: services.map((id) => ({ id })) } as Product;
    world.putInCart('marina', { market: 101, item: 56, quantity: 5 });
    await cards.updateQuantity(product, 1);
    if (isTakenBack) await cards.deleteItem(product);
    await changes.settled();
    const [line] = world.cart('marina', 101).items;
    expect([line.quantity, cards.quantityOf(product)]).toEqual([held, held]);
    expect(line.additionals.map(({ id }) => id)).toEqual(chosen);
  },
);

it.each([
  { name: 'otavio', store: 106, rules: { icms: '18', icmsprice: '' }, price: '5,65' },
  { name: 'otavio', store: 108, rules: { icms: '18', icmsprice: '' }, price: '4,79' },
  { name: 'marina', store: 106, rules: { stored: '1:4.00' }, price: '4,00' },
])(
  "one price of a customer's own campaign on card, page and cart: $name in $store with $rules",
  async ({ name, store, rules, price }) => {
    TestBed.overrideProvider(ModalController, { useValue: {} });
    const { listed, visits, changes, enter, world } = await shopping(name, store);
    Object.assign(world.item(16).rules, rules);
    await enter(store);
    const cards = TestBed.inject(CardQuantityService);
    const product = await listed(16);
    const buyer = visits.buyer();
    await cards.updateQuantity(product, 1);
    await changes.settled();
    const [line] = (await TestBed.inject(CartService).cartLoad())[0].items;
    const prices = [
      cardFaces(cards.priced(product, buyer), buyer)[0].price,
      numberToBRL(product.normal_price),
      numberToBRL(lineAmount(line, !!buyer.market?.is_external_sale)),
    ];
    expect(prices).toEqual([price, price, price]);
  },
);

it.each([{}, { repeat: true }, { lose: true }])(
  "ends a seller's price with its line, whatever becomes of the answer: %o",
  async (fate) => {
    TestBed.overrideProvider(ModalController, { useValue: {} });
    const { listed, buyFor, changes, servers, world } = await shopping('renata', 109);
    const cards = TestBed.inject(CardQuantityService);
    const document = await buyFor(601);
    const product = await listed(33);
    const price = () => world.cart('renata', 109, document).items.at(-1)?.price;
    world.putInCart('renata', { market: 109, item: 1, quantity: 1, document });
    await TestBed.inject(PriceVariationService).setCustomPriceProducts(product, 50);
    await cards.updateQuantity(product, 1);
    await changes.settled();
    expect(price()).toBe(50);

    servers.answerNext({ method: 'DELETE', path: '/commerce/api/cart/*', ...fate });
    await cards.deleteItem(product);
    await cards.updateQuantity(product, 1);
    await changes.settled();
    expect(price()).toBe(38.9);
  },
);
