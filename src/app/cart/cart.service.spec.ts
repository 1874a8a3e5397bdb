import { firstValueFrom, skip } from 'rxjs';
import { shopping } from '../../testing/test-shop';
import { cardEntry } from './cart-entries';
import type { CartChange } from './cart.model';

const reads = '/commerce/api/cart/market/*';

it('reads a known store from the phone, and asks the server when forced', async () => {
  const { cartService, world, servers } = await shopping();
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  world.putInCart('marina', { market: 102, item: 1, quantity: 1 });
  const [first] = await cartService.get(101, { force: true });
  expect(await cartService.get(101)).toEqual([first]);
  expect(await cartService.get('')).toEqual([]);
  expect(servers.receivedAt('GET', reads)).toHaveLength(1);

  const [second] = await cartService.get(102, { force: true, onlyMain: true });
  expect(servers.received.at(-1)?.url).toMatch(/102\?only_main=true$/);
  expect(await cartService.getCartsFromStorage()).toEqual([first, second]);
});

it("shows a salesperson the carts of the customer of now, however late the former one's come", async () => {
  const { cartService, world, servers, buyFor } = await shopping('renata', 109);
  await expect(cartService.cartLoad()).rejects.toThrow();
  expect(servers.receivedAt('GET', reads)).toEqual([]);

  world.putInCart('renata', { market: 109, item: 1, quantity: 2, document: await buyFor(601) });
  servers.answerNext({ path: reads, delay: 100 });
  const late = cartService.cartLoad();
  world.putInCart('renata', { market: 109, item: 1, quantity: 7, document: await buyFor(602) });
  await cartService.cartLoad();
  expect((await late)[0].items[0].quantity).toBe(2);
  expect(cartService.carts()[0].items[0].quantity).toBe(7);
  expect(await firstValueFrom(cartService.wasPushItems)).toBe(cartService.carts());
});

it('lets an answer that is out of date give way, and keeps the records of unchanged lines', async () => {
  const { cartService, world, servers } = await shopping();
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  const [before] = await cartService.cartLoad();
  servers.answerNext({ path: reads, status: 200, body: [], delay: 100 });
  const late = cartService.cartLoad();
  await vi.waitFor(() => expect(servers.receivedAt('GET', reads)).toHaveLength(2), { interval: 2 });
  world.putInCart('marina', { market: 101, item: 2, quantity: 1 });
  await cartService.cartLoad();
  expect((await late)[0].items).toHaveLength(2);
  expect(cartService.carts()[0].items[0]).toBe(before.items[0]);
});

it.each([
  { what: 'a minute', passed: 61_000, reads: 2 },
  { what: 'a moment', passed: 1000, reads: 1 },
  { what: 'a clock that was set back', passed: -3_600_000, reads: 2 },
])(
  'asks after $what for known carts, and does with those where no answer comes',
  async ({ passed, reads: count }) => {
    const { cartService, visits, world, servers } = await shopping();
    world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
    const known = await cartService.cartLoad();
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + passed });
    onTestFinished(() => void vi.useRealTimers());
    servers.answerNext({ path: reads, status: 500, times: Infinity });
    expect(await cartService.knownCarts(visits.buyer())).toEqual(known);
    expect(servers.receivedAt('GET', reads)).toHaveLength(count);

    await cartService.clear(known[0].id);
    await expect(cartService.knownCarts(visits.buyer())).rejects.toThrow();
  },
);

it('loses only the odd line of a cart, and takes no odd answer for an empty store', async () => {
  const { cartService, world, servers } = await shopping();
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  const cart = world.cart('marina', 101);
  const items = [
    null,
    { id: 9, quantity: 1, total_price: 1, product: null },
    { ...cart.items[0], st_value: null },
  ];
  servers.answerNext({ path: reads, status: 200, body: [null, { ...cart, items }] });
  expect(await cartService.cartLoad()).toMatchObject([{ items: [{ quantity: 2, st_value: 0 }] }]);
  servers.answerNext({ path: reads, status: 200, body: '<html>' });
  await expect(cartService.cartLoad()).rejects.toThrow();
});

it('shows the lines that it knows when a check answers with none that can be used', async () => {
  const { cartService, world, servers } = await shopping();
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  const [{ id }] = await cartService.cartLoad();
  const cart = { ...world.cart('marina', 101), items: [{ id: 9, product: 10001 }] };
  servers.answerNext({ path: '*/update', status: 200, body: { updated: false, cart } });
  await cartService.validateCart(id);
  expect(cartService.carts()).toMatchObject([{ items: [{ quantity: 2 }] }]);
});

it('tells a new cart whole, then its totals, and at last that it is gone', async () => {
  const { cartService, visits, listed } = await shopping();
  const told: CartChange[] = [];
  cartService.wasTotalChanged.pipe(skip(1)).subscribe((change) => told.push(change));
  const products = [cardEntry(await listed(16), { quantity: 1 })];
  await cartService.add(visits.buyer(), { products });
  await vi.waitFor(() => expect(told).toHaveLength(1));
  await cartService.add(visits.buyer(), { products });
  expect(await cartService.getCartsFromStorage()).toMatchObject([{ total_price: 9.58 }]);

  const [{ id, items }] = await cartService.cartLoad();
  await cartService.clearItem(id, items[0].id);
  expect(told).toMatchObject([{ id }, { cart_id: id, total_price: 9.58 }, { detail: 'Cart deleted' }, '']);
  expect([cartService.carts(), await cartService.getCartsFromStorage()]).toEqual([[], []]);
});

it('has added once the server has accepted, whatever fails after it', async () => {
  const { cartService, visits, listed, servers } = await shopping();
  const products = [cardEntry(await listed(1), { quantity: 1 })];
  servers.answerNext({ method: 'GET', path: '/commerce/api/cart/*', status: 500 });
  expect(await cartService.add(visits.buyer(), { products })).toMatchObject({ total_items: 1 });
  servers.answerNext({ path: '*/add-items', status: 200, body: '' });
  expect(await cartService.add(visits.buyer(), { products })).toBeNull();
});
