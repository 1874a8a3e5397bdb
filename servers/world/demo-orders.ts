import type { Order } from './order-record.ts';
import { Status } from './order-statuses.ts';
import { type PlannedOrder, putOrder, usualItems } from './past-orders.ts';
import { documentOf } from './people.ts';
import { productId } from './products.ts';
import { subscribe } from './subscriptions.ts';
import type { World } from './world.ts';

/** What people buy together. */
const baskets: [number, number][][] = [
  [...each(1, 20, 26, 87), ...each(2, 57, 86)], // breakfast
  [...each(3, 11, 15), ...each(1, 33, 54)], // pasta
  [...each(1, 73, 10), ...each(12, 51)], // a barbecue
  each(1, 91, 94, 98, 101), // cleaning
  [...each(2, 5, 76), ...each(1, 1, 66, 67)], // lunch
  [...each(1, 105, 106, 109), ...each(3, 112)], // the bath
  [...each(1, 61, 62, 59), ...each(2, 48)], // fruit and juice
  [...each(2, 115), ...each(3, 116)], // a baby's things
];

/** Documents of buyers. Of the last one the servers know nothing else. */
const boaVista = '90100203000142';
const sonia = '10020031211';
const stranger = '10020031300';

export function putDemoOrders(world: World): void {
  ordersOfBruno(world);
  salesOfJulia(world);

  const wholesale: PlannedOrder = { market: 301, payment: 'boleto_borcelo' };
  const { inReview, delivered } = Status;
  putOrder(world, 'renata', { ...wholesale, status: inReview, soldTo: boaVista });
  putOrder(world, 'renata', { ...wholesale, status: delivered, daysAgo: 6, soldTo: boaVista });
  putOrder(world, 'renata', { market: 109, status: delivered, daysAgo: 11, soldTo: sonia });
  putOrder(world, 'davi', { ...wholesale, status: delivered, daysAgo: 9, items: each(12, 1, 34, 42) });
}

/** Fills somebody's list of orders, for measuring. */
export function putCrowdOrders(world: World, name: string, count: number): void {
  for (let index = 0; index < count; index++) {
    const status = index % 10 === 9 ? Status.cancelled : Status.delivered;
    putOrder(world, name, { status, daysAgo: index + 1 });
  }
}

/** 12 orders in progress and 22 finished ones. Some in progress are older than the newest finished ones. */
function ordersOfBruno(world: World): void {
  let orders = 0;
  const put = (plan: PlannedOrder) => {
    const items = baskets[orders % baskets.length];
    orders++;
    return putOrder(world, 'bruno', { items, ...plan });
  };
  const delivered = (daysAgo: number, plan: PlannedOrder = {}) =>
    put({ status: Status.delivered, daysAgo, ...plan });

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
  // Store 102 would send fresh food as an order of its own, so these baskets hold none.
  for (const [index, daysAgo] of [75, 100, 140, 200].entries())
    delivered(daysAgo, { market: 102, items: baskets[index * 2 + 1] });
  delivered(370);
  const { cancelled, expired, refunded } = Status;
  const calledOff = [cancelled, expired, cancelled, refunded, expired, cancelled];
  for (const [index, status] of calledOff.entries()) put({ status, daysAgo: 2 + index * 13 });

  // Split into two orders, since it holds fresh food.
  put({ market: 102, status: Status.packing, minutesAgo: 95, items: each(2, 1, 57, 71) });
  put({ market: 301, status: Status.atCenter, daysAgo: 6, items: each(6, 1, 34) });
  put({ market: 301, status: Status.inTransfer, daysAgo: 4, items: each(12, 11, 44, 96) });
  put({ market: 106, status: Status.inReview, daysAgo: 3, items: each(10, 1, 4) });
  put({ status: Status.awaitingCourier, daysAgo: 3 });
  put({ status: Status.readyForPickup, daysAgo: 2 });
  const { onItsWay, packed, packing, paid, received, unpaid } = Status;
  const ofToday = [onItsWay, packed, packing, paid, received, unpaid];
  for (const [index, status] of ofToday.entries()) put({ status, minutesAgo: (5 - index) * 35 });

  subscribe(world, weekly, 1);
  subscribe(world, monthly, 3);
}

/** A partner sells to several people, to some of them again. */
function salesOfJulia(world: World): void {
  const marina = documentOf(world.person('marina').user);
  const bruno = documentOf(world.person('bruno').user);
  const tereza = documentOf(world.person('tereza').user);
  const sales: [status: number, soldTo: string][] = [
    [Status.unpaid, sonia],
    [Status.paid, marina],
    [Status.inReview, tereza],
    [Status.settled, bruno],
    [Status.packed, sonia],
    [Status.awaitingCourier, stranger],
    [Status.delivered, sonia],
    [Status.cancelled, marina],
    [Status.expired, tereza],
  ];
  for (const [daysAgo, [status, soldTo]] of sales.entries()) {
    const items = baskets[(daysAgo + 2) % baskets.length];
    putOrder(world, 'julia', { market: 112, status, daysAgo, payment: 'retirada', soldTo, items });
  }
}

/** The store didn't have the order's second product and replaced the third. The amounts stay as they were. */
function changeProducts(world: World, { record }: Order): void {
  const [, missing, replaced] = record.items;
  const { name, image, sale_price: price } = world.product(productId(record.market.id, 41));
  missing.has_ocurrence = true;
  Object.assign(replaced, { has_ocurrence: true, replaced_by: { name, image, quantity: 2, price } });
}

/** Pairs of item and quantity, with the same quantity for each item. */
function each(quantity: number, ...items: number[]): [number, number][] {
  return items.map((item) => [item, quantity]);
}
