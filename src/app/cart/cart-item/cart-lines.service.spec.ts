import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { LoadingService } from '../../shell/core/loading.service';
import type { CartLineUpdate } from '../cart.model';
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

/** A request that is answered. */
const well = {};

it.each([
  { what: 'the connection repeats the add', from: 5, to: 6, add: { repeat: true }, line: [6, 8.19] },
  { what: 'the answer to the add is lost', from: 5, to: 6, add: { lose: true }, line: [6, 8.19] },
  { what: 'the add is refused', from: 5, to: 6, add: { status: 400 }, done: false, line: [5, 8.99] },
  { what: 'the add is refused', from: 6, to: 5, add: { status: 400 }, line: [5, 8.99] },
  { what: 'the connection repeats the add', from: 6, to: 5, add: { repeat: true }, line: [5, 8.99] },
  { what: 'an update is lost', from: 5, to: 6, updates: [{ status: 0 }], line: [6, 8.19] },
  { what: 'answers are lost', from: 5, to: 6, updates: [{ lose: true }, { lose: true }], line: [6, 8.19] },
  { what: 'an update is refused', from: 5, to: 6, updates: [{ status: 400 }], done: false, line: [5, 8.99] },
  { what: 'the last update is lost', from: 6, to: 5, updates: [well, { status: 0 }], line: [5, 8.99] },
])(
  'from $from to $to, where a campaign price begins, the line holds $line when $what',
  async ({ from, to, add = well, updates: answers = [], done = true, line }) => {
    const { set, held, servers } = await lineOf(106, { item: sugar, quantity: 5 });
    await set(from);
    servers.answerNext({ path: adds, ...add });
    for (const answer of answers) servers.answerNext({ ...updates, ...answer });
    expect(await set(to)).toBe(done);
    expect(held()).toEqual([line]);
  },
);

it.each([
  { from: 5, to: 6, line: [6, 8.19] },
  { from: 6, to: 5, line: [5, 8.99] },
])('goes on from $from to $to once the line is back', async ({ from, to, line }) => {
  const { set, lines, cart, changes, held, servers } = await lineOf(106, { item: sugar, quantity: 5 });
  await set(from);
  servers.answerNext({ ...updates });
  servers.answerNext({ path: '/commerce/api/cart/*', status: 0, times: 8 });
  lines.setQuantity(cart.items[0], to);
  await vi.waitFor(() => expect(servers.receivedAt('PATCH', updates.path).length).toBeGreaterThan(1), 5000);
  expect(lines.quantityOf(cart.items[0])).toBe(to);
  await vi.waitFor(() => expect(held()).toEqual([line]), 10_000);
  expect([await changes.settled(), held(), lines.quantityOf(cart.items[0])]).toEqual([true, [line], to]);
});

it.each([
  { what: 'the cart was ordered', text: 'Seu carrinho anterior já virou um pedido.' },
  { what: 'the line was deleted', text: 'Ops! Este produto não está mais no carrinho.' },
])('buys nothing anew when $what on another phone, and says so', async ({ what, text }) => {
  const { set, held, world, customToast } = await lineOf(101, { item: 1, quantity: 2 });
  const [cart] = world.carts.splice(0);
  if (what === 'the cart was ordered') world.orders.push({ ...world.orders[0], cart });
  expect([await set(3), held()]).toEqual([true, []]);
  expect(customToast.mock.calls).toEqual([['primaryToast', text]]);
});

it('says once that the cart was ordered on another phone, though several lines were tapped', async () => {
  const { lines, changes, cartService, world, customToast } = await lineOf(101, { item: 1, quantity: 2 });
  world.putInCart('marina', { market: 101, item: 2, quantity: 2 });
  const [{ items }] = await cartService.cartLoad();
  world.orders.push({ ...world.orders[0], cart: world.carts.pop()! });
  for (const line of items) lines.setQuantity(line, 3);
  expect(await changes.settled()).toBe(true);
  expect(customToast).toHaveBeenCalledTimes(1);
});

it("reads a campaign's limits again after a failure, and never takes that for a limit of none", async () => {
  const { set, servers } = await lineOf(101, { item: 11, quantity: 2 });
  servers.answerNext({ path: '*/product-limits/', status: 500 });
  await set(3);
  await set(4);
  const limits = servers
    .receivedAt('PATCH', updates.path)
    .map(({ body }) => (body as CartLineUpdate).bonus_limit_per_campaign);
  expect(limits).toEqual([undefined, 50]);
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
