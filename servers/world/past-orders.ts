import { creditCard } from './cards.ts';
import type { Buyer, Cart } from './carts.ts';
import { dateTime, moment } from './dates.ts';
import { historyEntry, type Order, type OrderCustomer, orderCustomer } from './order-record.ts';
import { Status, statusesUpTo } from './order-statuses.ts';
import { openOrder, plainPayment } from './orders.ts';
import { cardPayment } from './payments.ts';
import { documentOf } from './people.ts';
import { productId } from './products.ts';
import { deliveryFee, type Store } from './stores.ts';
import { digits } from './text.ts';
import type { World } from './world.ts';

/** An order of the past. It passes no checks and takes nothing from stock, wallet or credit. */
export interface PlannedOrder {
  /** 101 when left out. */
  market?: number;
  /** Pairs of item and quantity. */
  items?: [number, number][];
  /** When left out, the first status of an order that is delivered or picked up in this way. */
  status?: number;
  daysAgo?: number;
  /** For an order of today, in place of `daysAgo`. */
  minutesAgo?: number;
  /** When left out, Pix for an unpaid or expired order, a bank slip for one in review, else a card. */
  payment?: 'card' | 'pix' | 'boleto_borcelo' | 'retirada';
  installments?: number;
  /** What the wallet paid, in reais. */
  wallet?: number;
  pickup?: boolean;
  coupon?: string;
  /** For a sale: the buyer's document. He need not have an account. */
  soldTo?: string;
  invoice?: boolean;
  /** Fields of the record that the rest of the plan can't set. */
  differs?: Partial<Order['record']>;
}

export const usualItems: [number, number][] = [
  [1, 2],
  [4, 3],
];

export function putOrder(world: World, name: string, plan: PlannedOrder): Order {
  const { status, soldTo, daysAgo = 0, minutesAgo = 0, installments = 1 } = plan;
  const { payment = usualPayment(status), pickup = status === Status.readyForPickup } = plan;
  const { user, addresses, cards } = world.person(name);
  const store = world.store(plan.market ?? 101);
  const document = digits(soldTo ?? documentOf(user));
  const time = daysAgo > 0 ? someHour(daysAgo, world.lastIds.order) : Date.now() - minutesAgo * 60_000;
  const cart = orderedCart(world, store, { owner: user.id, document }, plan, pickup, time);

  const address = addresses.at(0);
  const fee = address && !store.is_distribution_center ? deliveryFee(store, address.coordinates) : 0;
  const card = cards.at(0) ?? creditCard(1, 'Visa');
  const order = openOrder(world, cart, {
    shipping: pickup ? { type: 'pickup', fee: 0 } : { type: 'delivery', address, fee: fee ?? 0 },
    payment: {
      main: payment === 'card' ? cardPayment(card, installments) : plainPayment(payment),
      pending: payment === 'pix' || isUnpaid(status),
      wallet: plan.wallet,
    },
    customer: customerOf(world, document, soldTo),
    isSale: soldTo !== undefined,
  });

  const statusNow = status ?? order.way[0];
  const history = statusesUpTo(order.way, statusNow).map((step, index) =>
    historyEntry(step, Math.min(time + index * 1_200_000, Date.now())),
  );
  Object.assign(order.record, { ordered_at: moment(time), status: statusNow, history }, plan.differs);
  order.hasInvoice = plan.invoice ?? false;
  return order;
}

function isUnpaid(status?: number): boolean {
  return status === Status.unpaid || status === Status.expired;
}

function usualPayment(status?: number): NonNullable<PlannedOrder['payment']> {
  if (isUnpaid(status)) return 'pix';
  return status === Status.inReview ? 'boleto_borcelo' : 'card';
}

/** The shops are open from 8 to 21 h, and nobody buys at the same minute every day. */
function someHour(daysAgo: number, order: number): number {
  const clock = [8 + ((order * 5) % 13), (order * 17) % 60, 0].map((part) => String(part).padStart(2, '0'));
  return Date.parse(dateTime(-daysAgo, clock.join(':')));
}

function orderedCart(
  world: World,
  store: Store,
  buyer: Buyer,
  { items = usualItems, coupon }: PlannedOrder,
  pickup: boolean,
  time: number,
): Cart {
  // Far above the ids of open carts, which mustn't depend on how many past orders the demo has.
  const id = 100_000 + world.lastIds.order;
  const deliveryType = pickup ? 'pickup' : 'delivery';
  return {
    id,
    ...buyer,
    store: store.id,
    center: null,
    lines: items.map(([item, quantity], index) => ({
      id: id * 100 + index,
      product: productId(store.product_markets.at(0) ?? store.id, item),
      quantity,
      additionals: [],
      deliveryType: store.sells === 'E' ? deliveryType : undefined,
    })),
    coupon,
    changedAt: time,
    surprises: {},
    packageIds: {},
  };
}

/** An order names its buyer when it is a sale, or when the sales force serves the one who placed it. */
function customerOf(world: World, document: string, soldTo?: string): OrderCustomer | undefined {
  const served = world.customers.find((customer) => customer.document === document);
  const customer = served ?? (soldTo ? accountOf(world, soldTo) : undefined);
  if (!customer && !soldTo) return undefined;
  return orderCustomer(customer, customer?.phone ?? '98900000313', customer?.email ?? '');
}

/** What is known of a buyer who has an account of his own. */
function accountOf(world: World, document: string) {
  const user = world.personKnownAs(document)?.user;
  if (!user) return undefined;
  return { ...user, name: `${user.first_name} ${user.last_name}`, document, phone: digits(user.phone) };
}
