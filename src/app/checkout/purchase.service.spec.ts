import { shopping } from '../../testing/test-shop';
import { OrderService } from '../orders/order.service';
import type { LoadingService } from '../shell/core/loading.service';
import { pixEntry } from './payments-list';
import { PurchaseService } from './purchase.service';

const carts = '/commerce/api/cart/market/101';

async function atTheTill() {
  const shop = await shopping();
  const { world, servers, cartService } = shop;
  const { id } = world.putInCart('marina', { market: 101, item: 20, quantity: 1 });
  const loading = { cover: (work) => work() } as LoadingService;
  const orderService = new OrderService(shop.http);
  const { storage, personalData, visits, toast } = shop;
  const startApp = () =>
    new PurchaseService(cartService, orderService, loading, storage, personalData, visits, toast);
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
  const cleanUp = [() => Promise.reject(new Error('Analytics is down')), cleaned];
  const confirm = async (app = service) =>
    (await app.place({ cartId: id, send, isOpen: () => app.isListed(101, id), cleanUp })).outcome;
  const path = `/commerce/cart/${id}/checkout/`;
  const before = world.ordersOf('marina').length;
  const orders = () => world.ordersOf('marina').length - before;
  const posts = () => servers.receivedAt('POST', path).length;
  return { ...shop, id, path, service, startApp, send, confirm, cleaned, orders, posts };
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
  { ending: 'a broken server', answer: { status: 502 }, outcomes: ['failed', 'placed'], posted: 2 },
  {
    ending: 'an odd answer',
    answer: { status: 200, body: '<html>' },
    outcomes: ['failed', 'placed'],
    posted: 2,
  },
  { ending: 'a lost answer', answer: { lose: true }, outcomes: ['unknown', 'unknown'], posted: 1 },
])('after $ending two taps make one order', async ({ answer, outcomes, posted }) => {
  const { servers, path, confirm, posts, orders } = await atTheTill();
  servers.answerNext({ path, ...answer });
  expect([await confirm(), await confirm()]).toEqual(outcomes);
  expect([posts(), orders()]).toEqual([posted, 1]);
});

it('posts again only once it has seen the cart open', async () => {
  const { servers, path, confirm, posts } = await atTheTill();
  servers.answerNext({ path, status: 500 });
  servers.answerNext({ path: carts, status: 500, times: 2 });
  expect([await confirm(), await confirm(), posts()]).toEqual(['unknown', 'unknown', 1]);
  expect(await confirm()).toBe('placed');
});

it('tells no failure when it is refused because its unanswered post became an order', async () => {
  const { servers, path, service, send, confirm, orders } = await atTheTill();
  servers.answerNext({ path, status: 504 });
  expect(await confirm()).toBe('failed');
  // The server finishes the first post just after the look.
  vi.spyOn(service, 'isListed').mockImplementationOnce(() => send().then(() => true));
  expect([await confirm(), orders()]).toEqual(['unknown', 1]);
});

it('counts a post that outlasts the wait as being sent, and cleans up when it is answered', async () => {
  const { servers, path, confirm, posts, cleaned } = await atTheTill();
  servers.answerNext({ path, delay: 500 });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const confirmed = confirm();
  await vi.waitFor(() => expect(posts()).toBe(1), 4000);
  vi.advanceTimersByTime(30_000);
  expect([await confirmed, await confirm()]).toEqual(['unknown', 'ignored']);
  vi.useRealTimers();
  await vi.waitFor(() => expect(cleaned).toHaveBeenCalledOnce(), 4000);
  expect([await confirm(), posts()]).toEqual(['ignored', 1]);
});

it('looks before it posts in an app that was killed before the answer', async () => {
  const { cartService, confirm, startApp, posts, orders } = await atTheTill();
  const checkout = cartService.checkout.bind(cartService);
  vi.spyOn(cartService, 'checkout').mockImplementationOnce((request) =>
    checkout(request).then(() => new Promise(() => undefined)),
  );
  void confirm();
  await vi.waitFor(() => expect(orders()).toBe(1), 4000);
  expect([await confirm(startApp()), posts()]).toEqual(['unknown', 1]);
});

it('ends nothing for somebody who signed out, and leaves no cart blocked', async () => {
  const { servers, path, personalData, signIn, confirm, posts, cleaned } = await atTheTill();
  servers.answerNext({ path, status: 400, delay: 100 });
  const ended = vi.fn();
  void confirm().then(ended);
  await vi.waitFor(() => expect(posts()).toBe(1), 4000);
  await personalData.forget();
  await new Promise((resolve) => setTimeout(resolve, 200));
  await signIn('marina');
  expect(await confirm()).toBe('placed');
  expect(ended).not.toHaveBeenCalled();
  expect(cleaned).toHaveBeenCalledOnce();
});
