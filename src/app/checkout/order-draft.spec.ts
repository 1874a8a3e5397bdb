import { TestBed } from '@angular/core/testing';
import { checkoutOfCart } from '../../testing/checkout-of-cart';
import { shopping } from '../../testing/test-shop';
import { UserService } from '../account/user.service';
import { AddressService } from '../location/address.service';
import { checked } from './confirmation';
import { checkoutRequest, partnerSaleRequest, salesForceSaleRequest } from './order-requests';
import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';

type Shop = Awaited<ReturnType<typeof shopping>>;
const until = (check: () => unknown) => vi.waitFor(() => expect(check()).toBeTruthy(), 15_000);
const fees = '/polygon/api/markets/101/deliverytax';

/** Coffee at 54.90 a bag, unless other items are named. */
async function checkoutOf(
  shop: Shop,
  name: string,
  market: number,
  { quantity = 1, items = [20], ...line }: { quantity?: number; items?: number[]; document?: string } = {},
) {
  const [{ id }] = items.map((item) => shop.world.putInCart(name, { market, item, quantity, ...line }));
  const { order } = checkoutOfCart(market, id);
  const { reads, payment } = order;
  const settled = () => until(() => reads.state() === 'ready' && order.isSettled() && !payment.awaitsSaved());
  await settled();
  /** Buys, and answers the order once the server's amount is the shown one. */
  async function buy() {
    await settled();
    const shown = order.totals().display_total;
    const placed = shop.world.order(await shop.cartService.checkout(checkoutRequest(order)));
    expect(Number(placed.payed_amount)).toBe(shown);
    return placed;
  }
  /** What becomes of a tap: nothing, where it may leave as it is. */
  async function check() {
    const confirm = () => {
      const says = order.says();
      return says && { says, send: () => Promise.resolve() };
    };
    const outcome = await checked(confirm()!, { confirm, readAgain: () => order.readAgain() });
    return 'why' in outcome ? outcome : undefined;
  }
  return { order, reads, payment, id, settled, check, buy };
}

async function marinas(quantity = 1) {
  const shop = await shopping();
  return { ...shop, ...(await checkoutOf(shop, 'marina', 101, { quantity })) };
}

it.each([
  { quantity: 1, kind: 'credit-card', type: 'delivery' },
  { quantity: 2, kind: 'pix', type: 'delivery' },
  { quantity: 3, kind: 'voucher', type: 'delivery' },
  { quantity: 4, kind: 'ticket', type: 'delivery' },
  { quantity: 6, kind: 'pix', type: 'delivery' },
  { quantity: 2, kind: 'credit-card', type: 'pickup' },
] as const)('$quantity bags by $kind for $type cost what is shown', async ({ quantity, kind, type }) => {
  const { order, reads, payment, buy } = await marinas(quantity);
  order.chooseDeliveryType(type);
  payment.selectTypePayment(kind);
  if (kind === 'ticket') {
    expect(payment.payments()).toEqual([]);
    payment.chooseMethod(
      kind,
      payment.paymentList().find((card) => card.provider === kind)!,
    );
  }
  payment.chooseInstallments(2, '123');
  await until(reads.campaignFreteInfo);
  await buy();
});

it('takes a Pix although the instalments could not be read', async () => {
  const shop = await shopping();
  shop.servers.answerNext({ path: '/commerce/market/101/installments/', status: 500 });
  const { payment, buy } = await checkoutOf(shop, 'marina', 101);
  payment.selectTypePayment('pix');
  await buy();
});

/** The first store's campaign lowers the fee; the second's split could never be read. */
it.each([
  { market: 101, path: '/commerce/api/cart/*', isNeeded: true },
  { market: 101, path: '*/servicetax/', isNeeded: true },
  { market: 101, path: fees, isNeeded: true },
  { market: 101, path: '*/shipping-address/*', isNeeded: true },
  { market: 101, path: '*/frete-gratis/' },
  { market: 101, path: '*/installments/' },
  { market: 101, path: '*/payment-method/' },
  { market: 102, path: '*/order_split/*' },
  { market: 102, path: '*/order_split/*', status: 400 },
])(
  '$path of store $market fails at the tap. It is needed: $isNeeded',
  async ({ market, path, status = 500, isNeeded = false }) => {
    const shop = await shopping('marina', market);
    if (market === 102) shop.servers.answerNext({ path, status });
    const { order, reads, payment, check, buy } = await checkoutOf(shop, 'marina', market, {
      quantity: 6,
    });
    payment.chooseInstallments(3, '123');
    await until(() => !reads.freeShippingRead.isLoading());
    const shown = order.says();

    shop.servers.answerNext({ path, status });
    expect(await check()).toEqual(isNeeded ? { why: 'unchecked' } : undefined);
    expect(order.says()).toEqual(shown);
    if (isNeeded) expect(await check()).toBeUndefined();
    expect((await buy()).payed_amount).toBe(shown?.total);
    expect(payment.payments()).toMatchObject([{ installments: 3 }]);
  },
);

it('goes on asking for a fee that was never known where a tap gets no answer about it', async () => {
  const shop = await shopping();
  shop.servers.answerNext({ path: fees, status: 500 });
  const { order, check } = await checkoutOf(shop, 'marina', 101);
  expect(order.feeState()).toBe('failed');

  vi.spyOn(shop.cartService, 'getDeliveryTax').mockReturnValue(new Promise(() => undefined));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const clock = setInterval(() => vi.advanceTimersByTime(1000), 20);
  onTestFinished(() => {
    clearInterval(clock);
    vi.useRealTimers();
  });
  expect(await check()).toEqual({ why: 'unchecked' });
  expect(order.feeState()).toBe('loading');
  await until(() => order.feeState() === 'failed');
});

it('keeps fee and wallet amount through a coupon and a change of method', async () => {
  const shop = await shopping('tereza');
  const { order, reads, payment, id, buy } = await checkoutOf(shop, 'tereza', 101);
  await until(payment.amountCashback);
  expect(payment.mostCashback()).toBe(54.9);
  payment.useCashback(true);
  payment.chooseCashbackAmount(20.35);
  payment.selectTypePayment('pix');
  payment.selectTypePayment('credit-card');
  payment.chooseInstallments(2, '123');

  shop.world.carts.find((cart) => cart.id === id)!.coupon = 'BEMVINDO10';
  reads.reloadCart();
  expect(order.isSettled()).toBe(false);

  const { cashback_used } = await buy();
  expect([order.totals().total_discounts, Number(cashback_used)]).toEqual([5.49, 20.35]);
  const [, twice] = payment.installmentsList();
  expect(twice.display).toBe(`Em 2x de R$ ${numberToBRL((order.totals().display_total - 20.35) / 2)}`);
  expect(payment.payments()).toMatchObject([
    { amount: 20.35 },
    { amount: 34.55, installments: 2, cvv: '123' },
  ]);
  expect(shop.servers.receivedAt('POST', fees)).toHaveLength(1);
  expect(payment.mostCashback()).toBe(49.41);
});

it("shows no former address's fee, and tells a failed read from an address outside the area", async () => {
  const { order, reads, servers, settled } = await marinas();
  const [home, work, farm] = reads.addresses();
  servers.answerNext({ path: fees, status: 200, body: { value: 99 }, delay: 200 });
  order.chooseAddress(work);
  expect([order.feeState(), order.deliveryValue()]).toEqual(['loading', undefined]);
  await until(() => servers.receivedAt('POST', fees).length === 2);
  order.chooseAddress(farm);
  await new Promise((resolve) => setTimeout(resolve, 300));
  await settled();
  expect([order.feeState(), order.isDeliverable()]).toEqual(['outside', false]);

  servers.answerNext({ path: fees, status: 500 });
  order.chooseAddress(home);
  await until(() => order.feeState() === 'failed');
  order.retryFee();
  await until(order.isDeliverable);
});

it('asks again at each choice and each tap for a fee that the area server has not named', async () => {
  const { order, reads, servers, check } = await marinas();
  const [home] = reads.addresses();
  const namesNone = async () => {
    servers.answerNext({ path: fees, status: 200, body: {} });
    order.chooseAddress(home);
    await until(() => order.feeState() === 'outside');
  };
  await namesNone();
  order.chooseAddress(home);
  await until(order.isDeliverable);

  await namesNone();
  servers.answerNext({ path: fees, status: 200, body: {} });
  expect(await check()).toEqual({ why: 'stated' });
  expect(await check()).toMatchObject({ why: 'changed', total: 66.7 });
  expect(await check()).toBeUndefined();
});

it('opens for a pick-up without the addresses, where the store offers nothing else', async () => {
  const shop = await shopping();
  shop.world.store(101).has_delivery = false;
  shop.servers.answerNext({ path: '*/shipping-address/*', status: 500, times: Infinity });
  const { order, buy } = await checkoutOf(shop, 'marina', 101);
  expect(order.deliveryType()).toBe('pickup');
  order.payment.selectTypePayment('pix');
  await buy();
});

it('forgets the code with the card that it was typed for, and a card that was deleted elsewhere', async () => {
  const shop = await shopping();
  const marina = shop.world.person('marina');
  const [visa] = marina.cards;
  const master = { ...visa, id: 14, default: false };
  marina.cards.push(master);
  const { payment, check } = await checkoutOf(shop, 'marina', 101);
  payment.chooseInstallments(1, '123');
  payment.chooseMethod('credit-card', visa);
  expect(payment.isComplete()).toBe(true);
  payment.chooseMethod('credit-card', master);
  expect(payment.isComplete()).toBe(false);

  payment.chooseInstallments(1, '456');
  marina.cards = [visa];
  expect(await check()).toMatchObject({ why: 'changed', total: undefined });
  expect([payment.chosenMethods()['credit-card']?.id, payment.isComplete()]).toEqual([visa.id, false]);
});

it('pays by a card that the customer has saved without making it his default one', async () => {
  const shop = await shopping();
  const marina = shop.world.person('marina');
  marina.cards = marina.cards.map((card) => ({ ...card, default: card.is_vr }));
  const { payment } = await checkoutOf(shop, 'marina', 101);
  expect(payment.typePaymentSelected()).toBe('voucher');
  payment.selectTypePayment('credit-card');
  expect(payment.chosenMethods()['credit-card']?.id).toBe(marina.cards[0].id);
});

it('pays at once by a card for which the store names no instalments', async () => {
  const shop = await shopping();
  shop.servers.answerNext({ path: '*/installments/', status: 200, body: { pix: 1 } });
  const { payment, buy } = await checkoutOf(shop, 'marina', 101);
  expect([payment.installmentsList(), payment.installmentSelected()]).toEqual([[], 1]);
  payment.chooseInstallments(payment.installmentSelected(), '123');
  expect(payment.isComplete()).toBe(true);
  await buy();
});

it('notices that the wallet has paid something else meanwhile', async () => {
  const shop = await shopping('tereza');
  const { payment, check, buy } = await checkoutOf(shop, 'tereza', 101);
  await until(payment.amountCashback);
  payment.useCashback(true);
  payment.selectTypePayment('pix');
  expect(await check()).toBeUndefined();

  for (const credit of shop.world.person('tereza').wallet) credit.saldo = 5;
  expect(await check()).toMatchObject({ why: 'changed', total: undefined });
  expect(payment.cashbackUsed()).toBeLessThan(54.9);
  expect(Number((await buy()).cashback_used)).toBe(payment.cashbackUsed());
});

it.each(['ordered', 'emptied'])('finds a cart closed that was %s on another phone', async (what) => {
  const { payment, reads, cartService, id, buy, check } = await marinas();
  payment.selectTypePayment('pix');
  await (what === 'ordered' ? buy() : cartService.clear(id));
  expect(await check()).toEqual({ why: 'over' });
  expect(reads.state()).toBe('closed');
});

it('says which address has changed on another phone, with its fee', async () => {
  const { order, world, check } = await marinas();
  const [home, work] = world.person('marina').addresses;
  Object.assign(home, { ...work, id: home.id, default: true });
  expect(await check()).toMatchObject({ why: 'changed', total: 71.7 });
  expect(order.currentSelectedAddress()?.street).toBe(work.street);
});

it('says what it said before, where only a part of the total can be read anew', async () => {
  const { order, world, servers, check } = await marinas();
  const shown = order.says();
  world.item(20).price += 3;
  servers.answerNext({ path: '*/servicetax/', status: 500, times: 2 });
  expect(await check()).toEqual({ why: 'unchecked' });
  expect([order.says(), order.isSettled()]).toEqual([shown, true]);
  expect(await check()).toMatchObject({ why: 'changed', total: shown!.total! + 3 });
});

it('lets an order leave whose address was replaced by an equal one, to the new one', async () => {
  const { world, payment, check, buy } = await marinas();
  payment.selectTypePayment('pix');
  world.person('marina').addresses[0].id = 999;
  expect(await check()).toBeUndefined();
  await buy();
});

it("never offers a customer's cart to the next one, also when his carts can't be read", async () => {
  const shop = await shopping('renata', 109);
  const { reads } = await checkoutOf(shop, 'renata', 109, { items: [33], document: await shop.buyFor(601) });
  await shop.buyFor(602);
  await shop.cartService.changing(Promise.resolve());
  shop.servers.answerNext({ path: '*/api/cart/market/109', status: 500 });
  reads.reload();
  await until(() => reads.state() === 'failed');
  reads.reload();
  await until(() => reads.state() === 'closed');
});

it('reads the profile again while a face check is under way, and no longer', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const shop = await shopping();
  const marina = shop.world.person('marina');
  marina.user.facematch_progress = { in_progress: true };
  const { reads } = await checkoutOf(shop, 'marina', 101);

  marina.readsDuringFacematch = 0;
  vi.advanceTimersByTime(3000);
  await until(() => reads.profile().facematch_progress?.in_progress === false);

  const getProfile = vi.spyOn(TestBed.inject(UserService), 'getProfile');
  vi.advanceTimersByTime(9000);
  expect(getProfile).not.toHaveBeenCalled();
});

it('orders a split cart in its window', async () => {
  const shop = await shopping('marina', 102);
  const fresh = shop.world.items.find(({ item }) => shop.world.product(102_000 + item).main === 3)!.item;
  const { order, payment, buy } = await checkoutOf(shop, 'marina', 102, { items: [20, fresh] });
  order.chooseWindow({
    delivery_starts_at: '10:00',
    delivery_ends_at: '12:00',
    notHavehourPreference: false,
  });
  payment.selectTypePayment('pix');
  expect((await buy()).order_set).toHaveLength(2);
  expect(order.cartSplit()?.orders).toHaveLength(2);
});

it.each(['always', 'until the tap', 'never'])(
  "keeps a campaign out of a split order, whose sums don't know it. The split can be read: %s",
  async (isReadable) => {
    const shop = await shopping();
    shop.world.store(101).is_split_orders = true;
    const fail = () => shop.servers.answerNext({ path: '*/order_split/*', status: 500, times: Infinity });
    if (isReadable === 'never') fail();
    const fresh = shop.world.items.find(({ item }) => shop.world.product(101_000 + item).main === 3)!.item;
    const { order, reads, payment, check, buy } = await checkoutOf(shop, 'marina', 101, {
      items: [20, fresh],
      quantity: 2,
    });
    await until(() => reads.campaignFreteInfo() && !!order.cartSplit() === (isReadable !== 'never'));
    if (isReadable === 'until the tap') fail();
    payment.selectTypePayment('pix');
    expect(await check()).toBeUndefined();
    await buy();
    expect(order.totals().deliveryTx).toBe(7.9);
  },
);

it.each([
  { cart: 'split', items: [20, 61], delay: 300, deliveryTx: 7.9 },
  { cart: 'whole', items: [20], delay: 0, deliveryTx: 4.9 },
])(
  'says what a $cart cart costs whose service fee rises while its split fails, and keeps its campaign',
  async ({ items, delay, deliveryTx }) => {
    const shop = await shopping();
    const store = shop.world.store(101);
    store.is_split_orders = true;
    const { order, reads, payment, check, buy } = await checkoutOf(shop, 'marina', 101, {
      items,
      quantity: 2,
    });
    await until(() => reads.campaignFreteInfo() && order.totals().deliveryTx === deliveryTx);
    payment.selectTypePayment('pix');
    const { display_total } = order.totals();

    store.service_fee += 5;
    shop.servers.answerNext({ path: '*/order_split/*', status: 500, delay, times: Infinity });
    expect(await check()).toMatchObject({ why: 'changed', total: display_total + 5 });
    expect(await check()).toBeUndefined();
    await buy();
    expect(order.totals().deliveryTx).toBe(deliveryTx);
  },
);

it('a pick-up shows its split whatever becomes of the delivery fee', async () => {
  const shop = await shopping();
  shop.world.store(101).is_split_orders = true;
  const { order, check } = await checkoutOf(shop, 'marina', 101, { items: [20, 61] });
  order.chooseDeliveryType('pickup');
  await until(order.cartSplit);
  shop.servers.answerNext({ path: fees, status: 500, times: Infinity });
  order.chooseAddress(order.reads.addresses()[0]);
  await until(() => order.deliveryValue() === undefined);
  expect(await check()).toBeUndefined();
  expect(order.cartSplit()).toBeDefined();
});

it.each([true, false])(
  'tells that a discount could not be checked while no split is known, if there is one: %s',
  async (isEarned) => {
    const shop = await shopping();
    shop.world.store(101).is_split_orders = true;
    shop.servers.answerNext({ path: '*/order_split/*', status: 500, times: Infinity });
    const { order, check } = await checkoutOf(shop, 'marina', 101, { quantity: isEarned ? 2 : 1 });
    await check();
    expect([order.mayCostLess(), order.totals().deliveryTx]).toEqual([isEarned, 7.9]);
  },
);

it('pays by bank slip without the wallet', async () => {
  const shop = await shopping('otávio', 106);
  const { order, payment, buy } = await checkoutOf(shop, 'otávio', 106, { items: [33], quantity: 8 });
  await until(() => payment.offeredKinds().includes('boleto_borcelo'));
  const { external_code = '' } = order.market();
  const [term] = await TestBed.inject(UserService).getSalesForceDeadlines(
    external_code,
    order.cart().products_lines_ids,
  );
  order.chooseDeliveryType('pickup');
  payment.useCashback(true);
  payment.selectTypePayment('boleto_borcelo');
  payment.chooseDeadline(term);
  expect(payment.payments()).toHaveLength(1);
  expect(payment.useBalanceCashback()).toBe(false);
  await buy();
});

it.each([
  { way: 'link', known: '', fee: 7.9 },
  { way: 'pickup', known: '', fee: 4.9 },
  { way: 'pickup', known: '(98) 90000-0312', fee: 7.9 },
] as const)(
  "a partner's sale by $way costs what is shown (buyer known as '$known')",
  async ({ way, known, fee }) => {
    // The store has a shipping campaign, and the picked address another fee than the default one.
    const shop = await shopping();
    shop.world.person('marina').user.c2c_seller = true;
    const { order, reads, id, settled } = await checkoutOf(shop, 'marina', 101, { quantity: 2 });
    order.chooseAddress(reads.addresses()[1]);
    await until(() => order.deliveryValue() === 12.9 && reads.campaignFreteInfo());
    order.sell(way);
    order.changeContact({ cellphone: '(98) 90000-0312' });
    order.setRegisteredPhone(known);
    await settled();
    expect(order.totals().deliveryTx).toBe(fee);
    const request = partnerSaleRequest(order);
    const orderId =
      way === 'link'
        ? await shop.cartService.checkoutC2C(id, request)
        : (await shop.cartService.salesForceCheckout(id, request)).order_id;
    expect(Number(shop.world.order(orderId).payed_amount)).toBe(order.totals().display_total);
  },
);

it.each([
  {
    way: 'boleto',
    type: 'delivery',
    end: '',
    anyHour: false,
    sent: { delivery_starts_at: '10:00', delivery_ends_at: '' },
  },
  { way: 'boleto', type: 'delivery', end: '12:00', anyHour: true, sent: null },
  { way: 'boleto', type: 'pickup', end: '12:00', anyHour: false, sent: undefined },
  { way: 'link de pagamento', type: 'delivery', end: '12:00', anyHour: false, sent: undefined },
] as const)(
  "a salesperson's $type by $way costs what is shown, and names the window $sent",
  async ({ way, type, end, anyHour, sent }) => {
    const shop = await shopping('renata', 109);
    const customer = shop.world.customers[0];
    const document = await shop.buyFor(customer.id);
    // He confirms before they are there.
    shop.servers.answerNext({ path: '*/installments/', delay: 3000 });
    const { order, payment, id, settled, check } = await checkoutOf(shop, 'renata', 109, {
      items: [33],
      quantity: 8,
      document,
    });
    const [address] = (await TestBed.inject(AddressService).getCustomerAddress(customer.id)).results;
    const [term] = await TestBed.inject(UserService).getSalesForceDeadlines(
      777,
      order.cart().products_lines_ids,
    );
    order.chooseSalespersonPayment(way);
    order.chooseDeliveryType(type);
    // The goods never go to the salesperson's own address.
    if (way === 'boleto') await until(() => order.currentSelectedAddress()?.id === address.id);
    else expect(order.feeState()).toBe('no-address');
    order.changeContact({ cellphone: '(98) 90000-0312' });
    order.chooseWindow({
      delivery_starts_at: '10:00',
      delivery_ends_at: end,
      notHavehourPreference: anyHour,
    });
    payment.chooseDeadline(term);
    await settled();
    expect(await check()).toBeUndefined();
    const { order_id } = await shop.cartService.salesForceCheckout(id, salesForceSaleRequest(order));
    const [{ body }] = shop.servers.receivedAt('POST', '*/sale_checkout');
    expect((body as Record<string, unknown>)['delivery_preference']).toEqual(sent);
    expect(body).toMatchObject({ payments: way === 'boleto' ? [{ installments: 1 }] : null });
    expect(Number(shop.world.order(order_id).payed_amount)).toBe(order.totals().display_total);
  },
);
