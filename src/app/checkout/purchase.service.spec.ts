import { type DestroyRef, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Router } from '@angular/router';
import { NEVER } from 'rxjs';
import { shopping } from '../../testing/test-shop';
import { CartChangesService } from '../cart/cart-changes.service';
import { PageService } from '../device/page.service';
import type { Order } from '../orders/order.model';
import { OrderService } from '../orders/order.service';
import type { LoadingService } from '../shell/core/loading.service';
import { waitedFor } from '../shell/core/waited-for';
import type { Review } from './confirmation';
import { pixEntry } from './payments-list';
import { unconfirmedText } from './purchase-texts';
import { longestCheck } from './read-anew';
import { PurchaseService } from './purchase.service';

async function atTheTill() {
  const shop = await shopping();
  const { world, servers, cartService } = shop;
  const { id } = world.putInCart('marina', { market: 101, item: 20, quantity: 1 });
  const loading = { during: (work) => waitedFor(work()) } as LoadingService;
  const router = { url: '/checkout', currentNavigation: signal(null), events: NEVER };
  const orderService = new OrderService(shop.http);
  const startApp = () =>
    new PurchaseService(
      cartService,
      TestBed.inject(CartChangesService),
      orderService,
      loading,
      shop.personalData,
      shop.visits,
      shop.toast,
      TestBed.inject(PageService),
      router as Partial<Router> as Router,
    );
  const service = startApp();
  const cleaned = vi.fn();
  const send = () =>
    cartService.checkout({
      cart: id,
      deliveryType: 'pickup',
      delivery_option: -1,
      payments: [{ ...pixEntry(1), amount: 54.9 }],
      occurence_action: null,
      is_nf_requested: true,
      platform: 1,
    });
  const review: Review<number> = {
    confirm: () => ({ says: { total: 54.9 }, send }),
    readAgain: () => Promise.resolve(true),
  };
  const cleanUp = [() => Promise.reject(new Error('Analytics is down')), cleaned];
  const leadOn = vi.fn(() => Promise.resolve(document.body));
  const screen = { destroyed: false, onDestroy: vi.fn() };
  const confirm = async (app = service) => {
    const find = app.finder(id, () => app.isListed(shop.visits.buyer(), id));
    const answerOf = (order: Order) => order.id;
    const purchase = { cartId: id, review, find, answerOf, cleanUp, leadOn, screen: screen as DestroyRef };
    return (await app.place(purchase)).outcome;
  };
  const path = `/commerce/cart/${id}/checkout/`;
  const before = world.ordersOf('marina').length;
  const orders = () => world.ordersOf('marina').length - before;
  const posts = () => servers.receivedAt('POST', path).length;
  const calls = { confirm, cleaned, leadOn, orders, posts };
  return { ...shop, id, path, review, router, screen, service, orderService, startApp, send, ...calls };
}

/** Lets a second pass every few milliseconds. */
function hurry(): void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const clock = setInterval(() => vi.isFakeTimers() && vi.advanceTimersByTime(1000), 20);
  onTestFinished(() => {
    clearInterval(clock);
    vi.useRealTimers();
  });
}

it('posts once for any number of taps, and no failing step afterwards undoes it', async () => {
  const { confirm, posts, cleaned, cartService } = await atTheTill();
  await cartService.cartLoad();
  expect(await Promise.all([confirm(), confirm()])).toEqual(['placed', 'ignored']);
  expect(await confirm()).toBe('ignored');
  expect(posts()).toBe(1);
  expect(cleaned).toHaveBeenCalledExactlyOnceWith(expect.any(Number));
  await expect.poll(() => cartService.getCartsFromStorage()).toEqual([]);
});

it.each([
  { ending: 'a refusal', answer: { status: 400 }, outcomes: ['failed', 'placed'], posted: 2 },
  { ending: 'a broken server', answer: { status: 500 }, outcomes: ['failed', 'placed'], posted: 2 },
  {
    ending: 'a gateway without a server',
    answer: { status: 502 },
    outcomes: ['failed', 'placed'],
    posted: 2,
  },
  {
    ending: 'an odd answer',
    answer: { status: 200, body: '<html>' },
    outcomes: ['failed', 'placed'],
    posted: 2,
  },
  { ending: 'a repeated request', answer: { repeat: true }, outcomes: ['placed', 'ignored'], posted: 2 },
  { ending: 'a lost answer', answer: { lose: true }, outcomes: ['placed', 'ignored'], posted: 1 },
  {
    ending: 'a broken order',
    answer: { lose: true, status: 500 },
    outcomes: ['placed', 'ignored'],
    posted: 1,
  },
])('after $ending two taps make one order', async ({ answer, outcomes, posted }) => {
  const { servers, world, path, confirm, posts, orders, cleaned } = await atTheTill();
  hurry();
  servers.answerNext({ path, ...answer });
  expect([await confirm(), await confirm()]).toEqual(outcomes);
  expect([posts(), orders()]).toEqual([posted, 1]);
  expect(cleaned).toHaveBeenCalledExactlyOnceWith(world.ordersOf('marina')[0].id);
});

it('takes an order that was called off for no success, however often its cart is confirmed', async () => {
  const { servers, world, path, orderService, confirm, posts, cleaned, leadOn } = await atTheTill();
  hurry();
  servers.answerNext({ path, lose: true });
  const looks = vi.spyOn(orderService, 'findOfCart').mockRejectedValue(new Error('The orders are down'));
  expect(await confirm()).toBe('unknown');
  looks.mockRestore();
  world.advance(world.ordersOf('marina')[0].id, 8);
  expect([await confirm(), await confirm(), posts()]).toEqual(['called off', 'called off', 1]);
  expect([cleaned.mock.calls, leadOn.mock.calls]).toEqual([[], []]);
});

it('finds the order that the carts know nothing of yet, and says that nothing was ordered only where both say so', async () => {
  const { servers, path, service, orderService, confirm, posts } = await atTheTill();
  hurry();
  vi.spyOn(service, 'isListed').mockResolvedValue(true);
  const orders = vi.spyOn(orderService, 'findOfCart').mockRejectedValue(new Error('The orders are down'));
  servers.answerNext({ path, lose: true });
  expect(await confirm()).toBe('unknown');
  orders.mockRestore();
  expect([await confirm(), posts()]).toEqual(['placed', 1]);
});

it('finds an order though the list and the order in it take seven seconds each', async () => {
  const { servers, world, path, orderService, confirm, posts } = await atTheTill();
  const order = await orderService.getOrderDetail(world.putOrder('marina', {}).id);
  hurry();
  const slowly = () => new Promise<Order>((resolve) => setTimeout(resolve, 14_000, order));
  vi.spyOn(orderService, 'findOfCart').mockImplementation(slowly);
  servers.answerNext({ path, lose: true });
  expect([await confirm(), posts()]).toEqual(['placed', 1]);
});

it('tells a refusal though the list of orders takes ten seconds', async () => {
  const { servers, path, orderService, confirm } = await atTheTill();
  hurry();
  const slowly = () => new Promise<undefined>((resolve) => setTimeout(resolve, 10_000));
  vi.spyOn(orderService, 'findOfCart').mockImplementation(slowly);
  servers.answerNext({ path, status: 400 });
  expect(await confirm()).toBe('failed');
});

it.each([
  { former: 'delivered', plan: { status: 6, daysAgo: 1 } },
  { former: 'cancelled', plan: { status: 8 } },
  { former: 'twenty minutes old', plan: { status: 22 }, minutesAgo: 20 },
])(
  'takes no order that is $former for the refused one, where buying again has opened its cart anew',
  async ({ plan, minutesAgo }) => {
    const { servers, world, id, path, confirm } = await atTheTill();
    hurry();
    const ordered_at = minutesAgo && new Date(Date.now() - minutesAgo * 60_000).toISOString();
    const differs = { external_cart_id: id, ...(ordered_at && { ordered_at }) };
    world.putOrder('marina', { ...plan, differs });
    servers.answerNext({ path, status: 400 });
    expect([await confirm(), await confirm()]).toEqual(['failed', 'placed']);
  },
);

it('lets go of a cart whose screen fails while it is read anew', async () => {
  const { review, confirm } = await atTheTill();
  vi.spyOn(review, 'confirm')
    .mockReturnValueOnce(review.confirm())
    .mockImplementationOnce(() => {
      throw new Error('An odd record');
    });
  expect(await confirm()).toBe('told');
  expect(await confirm()).toBe('placed');
});

it('posts again only once it has seen the cart open', async () => {
  const { servers, path, service, confirm, posts } = await atTheTill();
  hurry();
  servers.answerNext({ path, status: 500 });
  const looks = vi.spyOn(service, 'isListed').mockRejectedValue(new Error('The carts are down'));
  expect([await confirm(), await confirm(), posts()]).toEqual(['unknown', 'unknown', 1]);
  looks.mockRestore();
  expect(await confirm()).toBe('placed');
});

it('ends at once for who leaves while his former order is looked for', async () => {
  const { servers, path, service, review, router, confirm, posts, customToast } = await atTheTill();
  hurry();
  servers.answerNext({ path, status: 500 });
  const looks = vi.spyOn(service, 'isListed').mockRejectedValue(new Error('The carts are down'));
  expect(await confirm()).toBe('unknown');
  vi.useRealTimers();
  looks.mockImplementation(() => {
    router.url = '/tabs/market';
    return Promise.resolve(true);
  });
  review.readAgain = () => new Promise(() => undefined);
  expect([await confirm(), posts()]).toEqual(['told', 1]);
  expect(customToast.mock.lastCall?.[1]).toBe('O pedido não foi feito. Tente novamente.');
});

it('takes a refusal for the order that its unanswered post became meanwhile', async () => {
  const { servers, path, service, send, confirm, orders } = await atTheTill();
  hurry();
  servers.answerNext({ path, status: 504 });
  expect(await confirm()).toBe('failed');
  // The server finishes the first post just after the look.
  vi.spyOn(service, 'isListed').mockImplementationOnce(() => send().then(() => true));
  expect([await confirm(), orders()]).toEqual(['placed', 1]);
});

it.each([
  { left: false, led: 1, told: 0 },
  { left: true, led: 0, told: 1 },
])('a late answer cleans up, and leads on only who has not left: $left', async ({ left, led, told }) => {
  const { cartService, id, router, service, confirm, posts, cleaned, leadOn, customToast } =
    await atTheTill();
  hurry();
  const held = Promise.withResolvers<void>();
  const checkout = cartService.checkout.bind(cartService);
  vi.spyOn(cartService, 'checkout').mockImplementationOnce((request) =>
    held.promise.then(() => checkout(request)),
  );
  const confirmed = confirm();
  await vi.waitFor(() => expect(service.isLate(id)).toBe(true), 10_000);
  expect(await confirm()).toBe('ignored');
  if (left) router.url = '/tabs/market';
  held.resolve();
  expect([await confirmed, posts()]).toEqual(['placed', 1]);
  expect(cleaned).toHaveBeenCalledOnce();
  expect([leadOn.mock.calls.length, customToast.mock.calls.length]).toEqual([led, told]);
  expect(service.isLate(id)).toBe(false);
});

it('tells a refusal also to a customer who has closed the checkout and opened it anew', async () => {
  const { servers, path, screen, confirm, posts, customToast } = await atTheTill();
  servers.answerNext({ path, status: 400, body: { detail: 'Pagamento não autorizado' }, delay: 200 });
  const confirmed = confirm();
  await vi.waitFor(() => expect(posts()).toBe(1), 4000);
  screen.destroyed = true;
  expect(await confirmed).toBe('told');
  expect(customToast).toHaveBeenCalledWith('errorToast', 'Pagamento não autorizado', 'top', 8000);
});

it('holds back no cart while an old order gets another payment', async () => {
  const { service, review, visits, changes } = await atTheTill();
  const send = vi.fn(() => new Promise<never>(() => undefined));
  review.confirm = () => ({ says: { total: 54.9 }, send });
  const find = () => Promise.resolve(undefined);
  void service.place({ cartId: 1, isNewPayment: true, review, find, answerOf: ({ id }) => id });
  await vi.waitFor(() => expect(send).toHaveBeenCalled());

  const change = vi.fn(() => Promise.resolve());
  await changes.quietly({ buyer: visits.buyer(), about: { name: 'add' } }, change);
  expect(change).toHaveBeenCalledOnce();
});

it('lays no refusal over the thanks for the next tap', async () => {
  const { servers, path, router, confirm, leadOn, customToast } = await atTheTill();
  servers.answerNext({ path, status: 400, body: { detail: 'Pagamento não autorizado' } });
  leadOn.mockImplementation(() => {
    router.url = '/thanks';
    return Promise.resolve(document.body);
  });
  expect([await confirm(), await confirm()]).toEqual(['failed', 'placed']);
  // What a page said is told again to who leaves it within this time.
  await new Promise((resolve) => setTimeout(resolve, 1600));
  expect(customToast).not.toHaveBeenCalled();
});

it('tells who has left of a refusal, though he has confirmed another package since', async () => {
  const { servers, path, review, router, service, confirm, posts, customToast } = await atTheTill();
  servers.answerNext({ path, status: 400, body: { detail: 'Pagamento não autorizado' }, delay: 200 });
  const confirmed = confirm();
  await vi.waitFor(() => expect(posts()).toBe(1), 4000);
  const other = { cartId: 'other', review, find: () => Promise.resolve(undefined), answerOf: () => 1 };
  review.confirm = () => ({ says: { total: 54.9 }, send: () => Promise.resolve(1) });
  await service.place(other);
  router.url = '/tabs/market';
  expect(await confirmed).toBe('told');
  await vi.waitFor(() =>
    expect(customToast).toHaveBeenCalledWith('errorToast', 'Pagamento não autorizado', 'top', 8000),
  );
});

it('tells who leaves as soon as the page shows that there is nothing to confirm any more', async () => {
  const { review, router, confirm, posts, customToast } = await atTheTill();
  const confirmation = review.confirm();
  review.confirm = vi.fn().mockReturnValueOnce(confirmation).mockReturnValue(undefined);
  expect([await confirm(), posts()]).toEqual(['told', 0]);
  expect(customToast).not.toHaveBeenCalled();
  router.url = '/tabs/market';
  const told = ['errorToast', unconfirmedText, 'top', 8000];
  await vi.waitFor(() => expect(customToast).toHaveBeenCalledExactlyOnceWith(...told), 4000);
});

it('orders at a changed total only after another tap', async () => {
  const { review, send, confirm, posts } = await atTheTill();
  const saying = (total: number) => ({ says: { total }, send });
  review.confirm = vi.fn().mockReturnValueOnce(saying(44.9)).mockReturnValue(saying(54.9));
  expect([await confirm(), posts()]).toEqual(['told', 0]);
  expect([await confirm(), posts()]).toEqual(['placed', 1]);
});

it.each([
  { order: 'on its way', answer: { delay: 1000 }, words: [unconfirmedText] },
  { order: 'made', answer: {}, words: ['Pedido realizado com sucesso! Acompanhe em Meus pedidos.'] },
  { order: 'refused', answer: { status: 400 }, words: [] },
  // The refusal may be that of a request that the line has repeated.
  { order: 'refused, but may have been made', answer: { status: 400 }, words: [unconfirmedText] },
])('a sign-out leaves word of an order that was $order', async ({ answer, words }) => {
  const { servers, path, confirm, posts, personalData, startAnew } = await atTheTill();
  servers.answerNext({ path, ...answer });
  const confirmed = confirm();
  await vi.waitFor(() => expect(posts()).toBe(1), 4000);
  const isUnknown = words.includes(unconfirmedText);
  await (isUnknown ? new Promise((resolve) => setTimeout(resolve, 200)) : confirmed);
  void personalData.forget();
  await vi.waitFor(() => expect(startAnew).toHaveBeenCalledWith({ address: '/', words, kept: [] }));
});

it('lets no order leave whose amounts were read before the phone fell asleep', async () => {
  const { review, confirm, posts } = await atTheTill();
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const readFor = (time: number) => () => {
    vi.setSystemTime(Date.now() + time);
    return Promise.resolve(true);
  };
  // A check that waits for a silent server to its end takes some milliseconds more than its limit.
  review.readAgain = vi.fn(readFor(longestCheck + 50)).mockImplementationOnce(readFor(60_000));
  expect([await confirm(), posts()]).toEqual(['told', 0]);
  expect([await confirm(), posts()]).toEqual(['placed', 1]);
});

it('makes no second order in an app that was killed before the answer to the first', async () => {
  const { cartService, confirm, startApp, orders } = await atTheTill();
  const checkout = cartService.checkout.bind(cartService);
  vi.spyOn(cartService, 'checkout').mockImplementationOnce((request) =>
    checkout(request).then(() => new Promise(() => undefined)),
  );
  void confirm();
  await vi.waitFor(() => expect(orders()).toBe(1), 4000);
  expect([await confirm(startApp()), orders()]).toEqual(['placed', 1]);
});
