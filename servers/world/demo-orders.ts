import { creditCard } from './cards.ts';
import type { Cart } from './carts.ts';
import { dateTime, moment } from './dates.ts';
import { historyEntry, type Order, orderCustomer } from './order-record.ts';
import { Status, statusesUpTo } from './order-statuses.ts';
import { openOrder, plainPayment } from './orders.ts';
import { cardPayment } from './payments.ts';
import { documentOf } from './people.ts';
import { productId } from './products.ts';
import { deliveryFee } from './stores.ts';
import { subscribe } from './subscriptions.ts';
import { digits } from './text.ts';
import type { World } from './world.ts';

/** An order of the past. It passes no checks and takes nothing from stock, wallet or credit. */
export interface PlannedOrder {
  /** 101 when left out. */
  market?: number;
  /** Pairs of item and quantity. */
  items?: [number, number][];
  /** The first of its way when left out. */
  status?: number;
  daysAgo?: number;
  /** Of an order of today. */
  minutesAgo?: number;
  /** Left out, it fits the status: Pix for 22 and 8, a bank slip for 9, else a card. */
  payment?: 'card' | 'pix' | 'boleto_borcelo' | 'retirada';
  installments?: number;
  /** What the wallet paid. */
  wallet?: number;
  pickup?: boolean;
  coupon?: string;
  /** Makes it a sale: the buyer's document, which need not be registered. */
  soldTo?: string;
  invoice?: boolean;
  /** Laid over the record. */
  differs?: Partial<Order['record']>;
}

const usualItems: [number, number][] = [
  [1, 2],
  [4, 3],
];

/** What people buy together: breakfast, pasta, a barbecue, cleaning, lunch, the bath, fruit and juice, a baby's things. */
const baskets: [number, number][][] = [
  [...each(1, 20, 26, 87), ...each(2, 57, 86)],
  [...each(3, 11, 15), ...each(1, 33, 54)],
  [...each(1, 73, 10), ...each(12, 51)],
  each(1, 91, 94, 98, 101),
  [...each(2, 5, 76), ...each(1, 1, 66, 67)],
  [...each(1, 105, 106, 109), ...each(3, 112)],
  [...each(1, 61, 62, 59), ...each(2, 48)],
  [...each(2, 115), ...each(3, 116)],
];

export function putOrder(world: World, name: string, plan: PlannedOrder): Order {
  const { market = 101, items = usualItems, daysAgo = 0, minutesAgo = 0, soldTo } = plan;
  const { pickup = plan.status === 4 } = plan;
  const { user, addresses, cards } = world.person(name);
  const store = world.store(market);
  const way = pickup ? 'pickup' : 'delivery';
  const document = digits(soldTo ?? documentOf(user));
  const time = daysAgo > 0 ? someHour(daysAgo, world.lastIds.order) : Date.now() - minutesAgo * 60_000;
  // Ids of their own, so that open carts count on undisturbed.
  const cartId = 100_000 + world.lastIds.order;
  const cart: Cart = {
    id: cartId,
    owner: user.id,
    document,
    store: market,
    center: null,
    lines: items.map(([item, quantity], index) => ({
      id: cartId * 100 + index,
      product: productId(store.product_markets.at(0) ?? market, item),
      quantity,
      additionals: [],
      deliveryType: store.sells === 'E' ? way : undefined,
    })),
    coupon: plan.coupon,
    changedAt: time,
    surprises: {},
    packageIds: {},
  };

  const address = addresses.at(0);
  const fee = address && !store.is_distribution_center ? deliveryFee(store, address.coordinates) : 0;
  const isUnpaid = plan.status === Status.unpaid || plan.status === Status.expired;
  const { payment = isUnpaid ? 'pix' : plan.status === Status.inReview ? 'boleto_borcelo' : 'card' } = plan;
  const card = cards.at(0) ?? creditCard(1, 'Visa');
  const customer =
    world.customers.find((one) => one.document === document) ??
    (soldTo ? personAsBuyer(world, soldTo) : undefined);
  const { phone = '98900000313', email = '' } = customer ?? {};
  const order = openOrder(world, cart, {
    shipping: pickup ? { type: 'pickup', fee: 0 } : { type: 'delivery', address, fee: fee ?? 0 },
    payment: {
      main: payment === 'card' ? cardPayment(card, plan.installments ?? 1) : plainPayment(payment),
      pending: isUnpaid || payment === 'pix',
      wallet: plan.wallet,
    },
    customer: (soldTo ?? customer) ? orderCustomer(customer, phone, email) : undefined,
    isSale: soldTo !== undefined,
  });

  const { status = order.way[0] } = plan;
  const history = statusesUpTo(order.way, status).map((step, index) =>
    historyEntry(step, Math.min(time + index * 1_200_000, Date.now())),
  );
  Object.assign(order.record, { ordered_at: moment(time), status, history }, plan.differs);
  order.hasInvoice = plan.invoice ?? false;
  return order;
}

/** The shops are open from 8 to 21 h, and nobody buys at the same minute every day. */
function someHour(daysAgo: number, order: number): number {
  const clock = [8 + ((order * 5) % 13), (order * 17) % 60, 0].map((part) => String(part).padStart(2, '0'));
  return Date.parse(dateTime(-daysAgo, clock.join(':')));
}

/** Who has an account of his own; a document may belong to nobody that is known. */
function personAsBuyer(world: World, document: string) {
  const user = world.personKnownAs(document)?.user;
  return (
    user && { ...user, name: `${user.first_name} ${user.last_name}`, document, phone: digits(user.phone) }
  );
}

export function putDemoOrders(world: World): void {
  ordersOfBruno(world);
  salesOfJulia(world);

  const wholesale: PlannedOrder = { market: 301, payment: 'boleto_borcelo' };
  putOrder(world, 'renata', { ...wholesale, status: 9, soldTo: '90100203000142' });
  putOrder(world, 'renata', { ...wholesale, status: 6, daysAgo: 6, soldTo: '90100203000142' });
  putOrder(world, 'renata', { market: 109, status: 6, daysAgo: 11, soldTo: sonia });
  putOrder(world, 'davi', { ...wholesale, status: 6, daysAgo: 9, items: each(12, 1, 34, 42) });
}

/** For measuring. */
export function putCrowdOrders(world: World, name: string, count: number): void {
  for (let index = 0; index < count; index++) {
    const status = index % 10 === 9 ? Status.cancelled : Status.delivered;
    putOrder(world, name, { status, daysAgo: index + 1 });
  }
}

/** 12 in progress and 22 finished. Some of the former wait longer than the newest of the latter. */
function ordersOfBruno(world: World): void {
  let orders = 0;
  const put = (plan: PlannedOrder) =>
    putOrder(world, 'bruno', { items: baskets[orders++ % baskets.length], ...plan });
  const delivered = (daysAgo: number, plan: PlannedOrder = {}) => put({ status: 6, daysAgo, ...plan });

  const weekly = delivered(1, { items: each(1, 19, 1, 4, 57, 84, 91, 102), invoice: true, installments: 3 });
  changeProducts(world, delivered(1, { items: each(2, 1, 31, 42, 66) }));
  const { items } = delivered(2, { market: 112, items: [...each(2, 57), ...each(3, 66, 58)] }).record;
  items[0].bulk_quantity = 850;
  items[2].bulk_quantity = null;
  delivered(7, { market: 112, items: each(4, 44, 94), invoice: true });
  delivered(9, { items: usualItems, wallet: 20 });
  delivered(12, { coupon: 'BEMVINDO10', invoice: true });
  const monthly = delivered(18, { differs: { title: 'Compra do mês' } });
  delivered(25, { invoice: true, differs: { reviewed: true } });
  delivered(33, { differs: { history: [] } });
  delivered(41, { payment: 'pix' });
  delivered(60, { pickup: true, invoice: true });
  // Without fresh food, which that store would send apart.
  for (const [index, daysAgo] of [75, 100, 140, 200].entries())
    delivered(daysAgo, { market: 102, items: baskets[index * 2 + 1] });
  delivered(370);
  for (const [index, status] of [7, 8, 7, 21, 8, 7].entries()) put({ status, daysAgo: 2 + index * 13 });

  put({ market: 102, status: 2, minutesAgo: 95, items: each(2, 1, 57, 71) });
  put({ market: 301, status: 26, daysAgo: 6, items: each(6, 1, 34) });
  put({ market: 301, status: 20, daysAgo: 4, items: each(12, 11, 44, 96) });
  put({ market: 106, status: 9, daysAgo: 3, items: each(10, 1, 4) });
  put({ status: 19, daysAgo: 3 });
  put({ status: 4, daysAgo: 2 });
  for (const [index, status] of [3, 5, 2, 13, 1, 22].entries()) put({ status, minutesAgo: (5 - index) * 35 });

  subscribe(world, weekly, 1);
  subscribe(world, monthly, 3);
}

const sonia = '10020031211';
const stranger = '10020031300';

/** A partner sells to several people, to some of them again. */
function salesOfJulia(world: World): void {
  const [marina, bruno, tereza] = ['marina', 'bruno', 'tereza'].map((name) =>
    documentOf(world.person(name).user),
  );
  const sales: [status: number, soldTo: string][] = [
    [22, sonia],
    [13, marina],
    [9, tereza],
    [14, bruno],
    [5, sonia],
    [19, stranger],
    [6, sonia],
    [7, marina],
    [8, tereza],
  ];
  for (const [daysAgo, [status, soldTo]] of sales.entries()) {
    const items = baskets[(daysAgo + 2) % baskets.length];
    putOrder(world, 'julia', { market: 112, status, daysAgo, payment: 'retirada', soldTo, items });
  }
}

/** The second line was missing, the third replaced. The amounts stay those of the order. */
function changeProducts(world: World, { record }: Order): void {
  const [, missing, replaced] = record.items;
  const { name, image, sale_price: price } = world.product(productId(record.market.id, 41));
  missing.has_ocurrence = true;
  Object.assign(replaced, { has_ocurrence: true, replaced_by: { name, image, quantity: 2, price } });
}

function each(quantity: number, ...items: number[]): [number, number][] {
  return items.map((item) => [item, quantity]);
}
