import { shopping } from '../../testing/test-shop';
import { unansweredText } from '../shell/core/failure-text';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import type { CartWish, Send } from './cart-changes.service';
import { cardEntry, cardUpdate } from './cart-entries';
import { productLine } from './change-subject';
import { lineOf } from './line-of';

const adds = '/commerce/api/cart/add-items';
const reads = '/commerce/api/cart/market/*';
const addError = expect.stringMatching(/^Ops! Erro ao adicionar produto no carrinho,\n {10}tente/);

/** A stepper of item 1, as a card has it. */
async function stepper(name = 'marina', store = 101) {
  const shop = await shopping(name, store);
  const { cartService, changes, servers, world } = shop;
  const product = await shop.listed(1);
  const wish = (wanted: Pick<CartWish, 'quantity' | 'more'> = {}): CartWish => ({
    buyer: shop.visits.buyer(),
    about: productLine(product),
    ...wanted,
  });
  const setFor =
    ({ buyer }: CartWish): Send =>
    (carts, quantity) => {
      const found = lineOf(carts, product);
      return found
        ? cartService.update(found.cart.id, cardUpdate(product, found.line, quantity))
        : cartService.add(buyer, { products: [cardEntry(product, { quantity })] });
    };
  const set: Send = (carts, quantity) => setFor(wish())(carts, quantity);
  const remove: Send = async (carts) => {
    const found = lineOf(carts, product);
    if (found) await cartService.clearItem(found.cart.id, found.line.id);
  };
  return {
    ...shop,
    set,
    tap: (quantity: number) => changes.later(wish({ quantity }), setFor(wish())),
    send: (quantity: number) => changes.now(wish({ quantity }), set),
    trash: () => changes.quietly(wish({ quantity: 0 }), remove).then(() => 'gone', isAnswerLost),
    wish,
    shown: () => changes.quantityOf(productLine(product)),
    held: (document?: string) => world.cartsOf(name, store, document).at(0)?.items[0].quantity ?? 0,
    writes: () =>
      servers.received
        .filter(({ method, path }) => method !== 'GET' && path.includes('/api/cart/'))
        .map(({ method }) => method),
  };
}

it('shows quick taps at once, and sends the last one after a pause', async () => {
  const { tap, shown, held, writes, changes } = await stepper();
  for (const quantity of [1, 2, 3]) tap(quantity);
  expect([shown(), writes()]).toEqual([3, []]);
  await vi.waitFor(() => expect(held()).toBe(3), 3000);
  expect(await changes.settled()).toBe(true);
  expect([shown(), writes()]).toEqual([3, ['POST']]);
});

it('follows a slow first add with an update, and never shows an older quantity meanwhile', async () => {
  const { tap, send, shown, held, writes, changes, servers, cartService } = await stepper();
  const seen = new Set<number>();
  servers.answerNext({ path: adds, delay: 100 });
  void send(1);
  tap(2);
  cartService.wasPushItems.subscribe(() => seen.add(shown()));
  await changes.settled();
  expect([[...seen], shown(), held(), writes()]).toEqual([[2], 2, 2, ['POST', 'PATCH']]);
});

it('counts each of three taps once, although the carts could not be read for the first', async () => {
  const { tap, shown, held, writes, changes, servers, customToast } = await stepper();
  servers.answerNext({ path: reads, status: 502, delay: 100 });
  for (const quantity of [1, 2]) {
    tap(quantity);
    void changes.settled();
  }
  // Still waits when the turn of the first ends.
  tap(3);
  await vi.waitFor(() => expect(writes()).not.toEqual([]), 3000);
  await changes.settled();
  expect([shown(), held(), customToast.mock.calls]).toEqual([3, 3, []]);
});

it('goes back to what the server holds after a refusal, and says why', async () => {
  const { tap, send, shown, held, changes, customToast } = await stepper();
  await send(2);
  tap(99_999);
  expect(await changes.settled()).toBe(false);
  expect([shown(), held()]).toEqual([2, 2]);
  expect(customToast.mock.calls).toEqual([['primaryToast', 'Ops! Quantidade acima do estoque.']]);
});

it.each([
  { fate: { lose: true }, arrived: true },
  { fate: { status: 0 }, arrived: false },
])('asks the server what became of an add without an answer: arrived $arrived', async ({ fate, arrived }) => {
  const { send, shown, held, servers, customToast, changes } = await stepper();
  servers.answerNext({ path: adds, ...fate });
  expect(await send(2)).toBe(arrived);
  expect(shown()).toBe(arrived ? 2 : 0);
  expect(customToast.mock.calls).toEqual(arrived ? [] : [['primaryToast', addError]]);

  await send(3);
  await changes.settled();
  expect([shown(), held()]).toEqual([3, 3]);
});

it('misses a lost add beside a line, although the line holds the wanted quantity', async () => {
  const { send, set, wish, changes, servers, cartService, listed } = await stepper();
  await send(2);
  const products = [{ id: (await listed(2)).id, quantity: 1 }];
  servers.answerNext({ path: adds, status: 0 });
  const isDone = changes.now(wish({ quantity: 3 }), async (carts) => {
    await set(carts, 3);
    await cartService.add(wish().buyer, { products });
  });
  expect(await isDone).toBe(false);
});

it('does not add twice when an add that was given up reaches the server late', async () => {
  const { send, held, servers, world } = await stepper();
  servers.answerNext({ path: adds, status: 0 });
  expect(await send(2)).toBe(false);
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });

  await send(2);
  expect(held()).toBe(2);
});

it('takes no other change of the cart for its own that got no answer', async () => {
  const { send, shown, servers, world, changes } = await stepper();
  await send(2);
  await changes.settled();
  world.putInCart('marina', { market: 101, item: 1, quantity: 5 });
  servers.answerNext({ path: '/commerce/api/cart/*', method: 'PATCH', status: 0, times: 2 });
  expect([await send(3), shown()]).toEqual([false, 7]);
});

it.each([
  { first: 'arrived unseen', fault: { lose: true }, again: 2, holds: 2 },
  { first: 'never arrived', fault: { status: 0 }, again: 2, holds: 2 },
  { first: 'arrived unseen', fault: { lose: true }, again: 3, holds: 5 },
])('after an add of 2 that $first, one of $again leaves $holds', async ({ fault, again, holds }) => {
  const { shown, held, servers, changes, cartService, listed, customToast, wish } = await stepper();
  const product = await listed(1);
  const add = (quantity: number) => {
    const products = [cardEntry(product, { quantity })];
    return changes.once(wish(), products, () => cartService.add(wish().buyer, { products }));
  };
  await cartService.cartLoad();
  servers.answerNext({ path: adds, ...fault });
  servers.answerNext({ path: reads, status: 500 });
  expect([await add(2), await add(again)]).toEqual([false, true]);
  expect(customToast.mock.calls).toEqual([['primaryToast', unansweredText]]);
  await changes.settled();
  expect([shown(), held()]).toEqual([holds, holds]);
});

it('adds nothing twice that the server took behind a failing gateway', async () => {
  const { held, writes, servers, world, changes, cartService, listed, wish } = await stepper();
  const products = [cardEntry(await listed(1), { quantity: 2 })];
  const add = () => changes.once(wish(), products, () => cartService.add(wish().buyer, { products }));
  servers.answerNext({ path: adds, status: 504 });
  expect(await add()).toBe(false);
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  expect([await add(), held(), writes()]).toEqual([true, 2, ['POST']]);
});

it('keeps an accepted quantity shown while the carts cannot be read, and sends nothing blind', async () => {
  const { send, shown, held, writes, servers, changes, cartService, enter } = await stepper();
  await cartService.cartLoad();
  servers.answerNext({ path: reads, status: 500 });
  expect(await send(2)).toBe(true);
  await changes.settled();
  await enter(102);
  await cartService.cartLoad();
  await enter(101);
  expect(shown()).toBe(2);

  servers.answerNext({ path: reads, status: 500 });
  expect(await send(3)).toBe(false);
  expect([shown(), held(), writes()]).toEqual([2, 2, ['POST']]);
  await send(3);
  await changes.settled();
  expect([shown(), held()]).toEqual([3, 3]);
});

it.each([
  { why: 'the stock', item: 1, asked: [398, 5], held: 400, text: 'Ops! Limite em estoque atingido.' },
  {
    why: 'the stock, behind a lost answer,',
    item: 1,
    asked: [398, 5],
    lose: true,
    held: 400,
    text: 'Ops! Limite em estoque atingido.',
  },
  {
    why: 'the order limit',
    item: 15,
    asked: [8, 5],
    held: 10,
    text: 'Ops! Você atingiu a quantidade máxima permitida por pedido.',
  },
])('says so when $why leaves less in the cart than was added', async ({ item, asked, lose, held, text }) => {
  const { changes, cartService, customToast, servers, world, listed, wish } = await stepper();
  const { id } = await listed(item);
  for (const quantity of asked) {
    const products = [{ id, quantity }];
    if (lose) servers.answerNext({ path: adds, lose });
    expect(await changes.once(wish(), quantity, () => cartService.add(wish().buyer, { products }))).toBe(
      true,
    );
    await changes.settled();
  }
  expect(world.cart('marina', 101).items[0].quantity).toBe(held);
  expect(customToast.mock.calls).toEqual([['primaryToast', text]]);
});

it.each([
  { why: 'the connection has repeated the add', fault: { repeat: true }, held: 4 },
  { why: 'it has repeated one that got no answer', fault: { repeat: true, lose: true }, held: 4 },
  { why: 'another phone has added one since', elsewhere: 1, held: 3 },
  { why: 'another phone has added one long since', elsewhere: 1, later: 61_000, held: 3 },
  { why: 'the carts were full before anybody read them', elsewhere: 1, unread: true, held: 3 },
])('leaves $held and says so when $why', async ({ fault, elsewhere, later = 0, unread, held: units }) => {
  const { shown, held, servers, world, changes, cartService, listed, wish, customToast } = await stepper();
  if (!unread) await cartService.cartLoad();
  if (elsewhere) world.putInCart('marina', { market: 101, item: 1, quantity: elsewhere });
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + later });
  onTestFinished(() => void vi.useRealTimers());
  const products = [cardEntry(await listed(1), { quantity: 2 })];
  if (fault) servers.answerNext({ path: adds, ...fault });
  const add = () => cartService.add(wish().buyer, { products });
  expect(await changes.once(wish({ more: 2 }), products, add)).toBe(true);
  await changes.settled();
  expect([shown(), held()]).toEqual([units, units]);
  const text = `Seu carrinho já tem ${units} unidades deste produto.`;
  expect(customToast.mock.calls).toEqual([['primaryToast', text]]);
});

it('adds all again where only a part of the first try could be there', async () => {
  const { held, servers, world, changes, cartService, listed, wish } = await stepper();
  const products = [cardEntry(await listed(1), { quantity: 3 })];
  const add = () => changes.once(wish(), products, () => cartService.add(wish().buyer, { products }));
  servers.answerNext({ path: adds, status: 0 });
  expect(await add()).toBe(false);
  world.putInCart('marina', { market: 101, item: 1, quantity: 1 });
  expect([await add(), held()]).toEqual([true, 4]);
});

it('sets and deletes what it knows while the carts cannot be read', async () => {
  const { send, trash, held, world, servers, cartService } = await stepper();
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  await cartService.cartLoad();
  servers.answerNext({ path: reads, status: 500, times: Infinity });
  expect([await send(3), held()]).toEqual([true, 3]);
  expect([await send(4), held()]).toEqual([true, 4]);
  expect([await trash(), held()]).toEqual(['gone', 0]);
});

it.each([
  { what: 'ordered', wanted: 7, holds: 1, told: true },
  { what: 'ordered', wanted: 7, holds: 1, told: true, unread: 1 },
  { what: 'ordered', wanted: 5, holds: 0, told: true },
  { what: 'ordered and filled again', wanted: 7, again: 2, holds: 3, told: true },
  { what: 'emptied', wanted: 7, holds: 7, told: false },
  { what: 'emptied', wanted: 7, holds: 7, told: false, readsAs: { id: 1, items: [] } },
])('$wanted in a cart of 6 that was $what elsewhere leave $holds', async (plan) => {
  const { tap, trash, shown, held, servers, world, changes, cartService, customToast } = await stepper();
  const fill = (quantity: number) => world.putInCart('marina', { market: 101, item: 1, quantity });
  const close = () => {
    const cart = world.carts.pop();
    if (cart && plan.what !== 'emptied') world.orders.push({ ...world.orders[0], cart });
  };
  fill(6);
  await cartService.cartLoad();
  close();
  if (plan.again) fill(plan.again);
  // A server may still know the cart, though nothing is in it.
  if (plan.readsAs) {
    const path = '/commerce/api/cart/70*';
    servers.answerNext({ path, method: 'GET', status: 200, body: plan.readsAs, times: Infinity });
  }
  // Whether the cart was ordered can't be found out at once.
  if (plan.unread) servers.answerNext({ path: '/commerce/api/cart/70*', method: 'GET', status: 500 });
  tap(plan.wanted - 1);
  tap(plan.wanted);
  expect([await changes.settled(), shown(), held()]).toEqual([true, plan.holds, plan.holds]);
  const word = [['primaryToast', 'Seu carrinho anterior já virou um pedido.']];
  expect(customToast.mock.calls).toEqual(plan.told ? word : []);

  if (plan.holds === 0) return;
  close();
  expect([await trash(), shown(), held()]).toEqual(['gone', 0, 0]);
  expect(customToast.mock.calls).toEqual(plan.told ? [...word, ...word] : []);
});

it('keeps the cart of an order that is under way, and says why', async () => {
  const { tap, send, trash, shown, held, changes, customToast, wish } = await stepper();
  await send(2);
  tap(3);
  const release = changes.holdDuringOrder(wish().buyer);
  expect([await changes.settled(), held()]).toEqual([true, 3]);

  tap(4);
  expect([await changes.settled(), await send(5), await trash()]).toEqual([false, false, false]);
  expect([shown(), held()]).toEqual([3, 3]);
  const text = expect.stringContaining('Aguarde a confirmação do pedido');
  expect(customToast.mock.calls).toEqual([
    ['primaryToast', text],
    ['primaryToast', text],
  ]);

  release();
  expect([await send(4), held()]).toEqual([true, 4]);
});

it('ends soon for somebody who waits, and sends nothing after that', async () => {
  const { send, tap, shown, writes, servers, changes } = await stepper();
  await send(2);
  servers.answerNext({ method: 'PATCH', path: '/commerce/api/cart/*', status: 502, times: Infinity });
  tap(3);
  expect([await changes.settled(), shown()]).toEqual([false, 2]);
  const sent = writes().length;
  expect(sent).toBeLessThan(6);
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(writes()).toHaveLength(sent);
});

it('sends a quantity again until the line is back', async () => {
  const { tap, shown, held, servers, changes, customToast } = await stepper();
  servers.answerNext({ path: '/commerce/api/cart/*', status: 0, times: 7 });
  tap(2);
  await vi.waitFor(() => expect(held()).toBe(2), 10_000);
  expect([shown(), await changes.settled(), customToast.mock.calls]).toEqual([2, true, []]);
});

it('leaves the words to the screen when a check finds the carts unreadable', async () => {
  const { servers, changes, customToast, wish } = await stepper();
  servers.answerNext({ path: reads, status: 500 });
  const check = vi.fn();
  await expect(changes.quietly(wish(), check)).rejects.toThrow();
  expect([check.mock.calls, customToast.mock.calls]).toEqual([[], []]);
});

it.each([
  { fault: { repeat: true }, outcome: 'gone', holds: 0 },
  { fault: { status: 504, lose: true }, outcome: 'gone', holds: 0 },
  { fault: { status: 504 }, outcome: 'gone', holds: 0 },
  { fault: { status: 504, times: 2 }, outcome: true, holds: 2 },
  { fault: { status: 500 }, outcome: false, holds: 2 },
])('hands back why a deletion failed, if it did: $fault', async ({ fault, outcome, holds }) => {
  const { send, trash, held, servers } = await stepper();
  await send(2);
  servers.answerNext({ method: 'DELETE', path: '/commerce/api/cart/*', ...fault });
  expect([await trash(), held()]).toEqual([outcome, holds]);
});

it('lets a deletion overtake a change that waits, and follow one that is on its way', async () => {
  const { tap, send, trash, shown, held, writes, servers, changes } = await stepper();
  servers.answerNext({ path: adds, delay: 100 });
  void send(1);
  tap(2);
  void trash();
  expect(shown()).toBe(0);
  await changes.settled();
  expect([shown(), held(), writes()]).toEqual([0, 0, ['POST', 'DELETE']]);
});

it("sends a change for the customer of its tap, and none for a salesperson's nobody", async () => {
  const { tap, send, shown, held, buyFor, changes, customToast } = await stepper('renata', 109);
  expect(await send(1)).toBe(false);
  expect(customToast.mock.calls).toEqual([['primaryToast', addError]]);

  const first = await buyFor(601);
  tap(4);
  const second = await buyFor(602);
  expect(shown()).toBe(0);
  await changes.settled();
  expect([held(first), held(second), held(), shown()]).toEqual([4, 0, 0, 0]);
});

it('goes by the answers to changes while the carts are read as they were before', async () => {
  const { tap, send, trash, shown, held, changes, cartService, servers, customToast } = await stepper();
  servers.lag(reads, 1500);
  const settled = async () => {
    await changes.settled();
    return [shown(), held()];
  };
  await send(1);
  expect(cartService.sums()).toMatchObject([{ total_items_count: 1, total_price: 27.9 }]);
  expect(await settled()).toEqual([1, 1]);
  tap(3);
  expect(await settled()).toEqual([3, 3]);
  servers.answerNext({ method: 'DELETE', path: '/commerce/api/cart/*', repeat: true });
  expect([await trash(), ...(await settled())]).toEqual(['gone', 0, 0]);
  servers.answerNext({ path: adds, lose: true });
  expect([await send(2), ...(await settled())]).toEqual([true, 2, 2]);
  expect(customToast.mock.calls).toEqual([]);
});

it('waits for no newer carts where the answers have told all', async () => {
  const { send, trash, shown, held, changes, servers, world } = await stepper();
  const readsDuring = async (work: () => Promise<unknown>) => {
    const before = servers.receivedAt('GET', reads).length;
    await work();
    await changes.settled();
    return servers.receivedAt('GET', reads).length - before;
  };
  await send(1);
  await changes.settled();
  await trash();
  await changes.settled();
  // The server fills the emptied cart again.
  world.lastIds.cart--;
  expect([await readsDuring(() => send(2)), shown(), held()]).toEqual([1, 2, 2]);

  await trash();
  await changes.settled();
  servers.answerNext({ path: adds, status: 404 });
  expect([await readsDuring(() => send(1)), shown()]).toEqual([1, 0]);
});
