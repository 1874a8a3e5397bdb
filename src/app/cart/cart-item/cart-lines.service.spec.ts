import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { LoadingService } from '../../shell/core/loading.service';
import { CartLinesService } from './cart-lines.service';

const adds = '/commerce/api/cart/add-items';
const updates = { method: 'PATCH', path: '/commerce/api/cart/*' };
/** In the wholesale store 106 it costs 8.99, and 8.19 from six on. */
const sugar = 36;

async function lineOf(
  market: number,
  line: { item: number; quantity: number; storedCampaign?: number; validation?: string },
) {
  const shop = await shopping('marina', market);
  shop.world.putInCart('marina', { market, ...line });
  const providers = [
    CartLinesService,
    { provide: LoadingService, useValue: { untilAnswered: (write: () => unknown) => write() } },
  ];
  const lines = Injector.create({ providers, parent: TestBed.inject(Injector) }).get(CartLinesService);
  const [cart] = await shop.cartService.cartLoad();
  lines.readOwnCampaigns(cart);
  return {
    ...shop,
    lines,
    cart,
    set: (quantity: number) => {
      lines.setQuantity(cart.items[0], quantity);
      return shop.changes.settled();
    },
    held: () =>
      shop.world
        .cartsOf('marina', market)
        .flatMap(({ items }) => items.map(({ quantity, price }) => [quantity, price])),
  };
}

it('gains and loses a campaign price at its threshold, judged by what the server holds', async () => {
  const { set, held, servers } = await lineOf(106, { item: sugar, quantity: 5 });
  await Promise.all([set(6), set(7)]);
  expect(held()).toEqual([[7, 8.19]]);
  expect(servers.receivedAt('POST', adds)).toHaveLength(1);
  await set(5);
  expect(held()).toEqual([[5, 8.99]]);
});

it.each([
  { what: 'the answer to the add is lost', answer: { path: adds, lose: true }, done: true, line: [6, 8.19] },
  { what: 'the add is refused', answer: { path: adds, status: 400 }, done: false, line: [5, 8.99] },
  { what: 'the update is lost', answer: { ...updates, status: 0 }, done: true, line: [6, 8.19] },
  { what: 'it is lost twice', answer: { ...updates, status: 0, times: 2 }, done: false, line: [5, 8.99] },
  { what: 'the update is refused', answer: { ...updates, status: 400 }, done: false, line: [5, 8.99] },
])('never leaves the units doubled when $what', async ({ answer, done, line }) => {
  const { set, held, servers } = await lineOf(106, { item: sugar, quantity: 5 });
  servers.answerNext(answer);
  expect(await set(6)).toBe(done);
  expect(held()).toEqual([line]);
});

it('begins a new cart in place of one that was ordered elsewhere, at its campaign price', async () => {
  const { set, held, world } = await lineOf(106, { item: sugar, quantity: 5 });
  world.carts.length = 0;
  expect([await set(6), held()]).toEqual([true, [[6, 8.19]]]);
});

it.each([
  { kind: 'a discount from a quantity on', item: 11, body: { bonus_limit_per_campaign: 50 } },
  { kind: 'take and pay', item: 9, body: { bonus_limit_per_campaign: 5 } },
  { kind: 'a campaign without a rule', item: 12, body: { bonus_limit_per_campaign: 9999, reference: null } },
  { kind: 'a loyalty price', item: 3, validation: 'offer', body: { validation: 'offer' } },
  {
    kind: "the customer's own campaign",
    item: 17,
    body: { extras: expect.anything() },
  },
])('saves the quantity of a line with $kind', async ({ item, validation, body }) => {
  const { set, servers } = await lineOf(101, { item, validation, quantity: 2 });
  await set(3);
  expect(servers.receivedAt('PATCH', updates.path)).toMatchObject([{ body: { quantity: 3, ...body } }]);
});

it.each([
  { what: 'below its minimum', item: 92, quantity: 2, lines: 0 },
  { what: 'at its minimum', item: 92, quantity: 3, lines: 1 },
  { what: 'below the wholesale price', item: 31, quantity: 2, lines: 1 },
  { what: 'at an expired campaign price', item: 99, quantity: 6, price: 3.99, lines: 0 },
  { what: 'at the ordinary price beside an expired one', item: 99, quantity: 6, lines: 1 },
])('a line $what: $lines left', async ({ what: _what, lines: left, ...line }) => {
  const { lines, cart, changes, held } = await lineOf(106, line);
  lines.dropUnsellable(cart);
  await changes.settled();
  expect(held()).toHaveLength(left);
});
