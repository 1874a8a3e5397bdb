import { withThousands } from '../shell/widgets/with-thousands';
import {
  type Order,
  type OrderCustomer,
  type OrderItem,
  type OrderPayment,
  orderStatus,
} from './order.model';

const { received, delivered, cancelled, expired, underReview, refunded, awaitingPayment } = orderStatus;
const calledOff = [cancelled, expired, refunded];
/** An order that has known no other statuses was never paid. */
const unpaid = [received, awaitingPayment, underReview, cancelled, expired];

export type PixEnding = 'paid' | 'called off';

/** The status with which the history ends; undefined without a history. `statusIdOf` reads the order's own field. */
export function currentStatus({ history }: Pick<Order, 'history'>): number | undefined {
  return history.at(-1)?.status;
}

export function hasPassed({ history }: Pick<Order, 'history'>, status: number): boolean {
  return history.some((entry) => entry.status === status);
}

/** The number in `status`, whichever form that has. */
export function statusIdOf({ status }: Pick<Order, 'status'>): number | undefined {
  return status && typeof status === 'object' ? status.id : status;
}

export function isFinished(order: Pick<Order, 'status'>): boolean {
  return statusIdOf(order) === delivered || isCalledOff(order);
}

export function isCalledOff(order: Pick<Order, 'status'>): boolean {
  return calledOff.some((status) => status === statusIdOf(order));
}

export function isPaid(order: Pick<Order, 'status' | 'history'>): boolean {
  const passed = [statusIdOf(order), ...order.history.map(({ status }) => status)];
  return passed.some((status) => !!status && !unpaid.includes(status));
}

/** Why an order's Pix is no longer awaited; undefined while it is, or if it never was. */
export function pixEnding(order: Pick<Order, 'history'>): PixEnding | undefined {
  const status = currentStatus(order);
  if (!status || status === awaitingPayment || !hasPassed(order, awaitingPayment)) return undefined;
  if (calledOff.includes(status)) return 'called off';
  return isPaid(order) ? 'paid' : undefined;
}

/** As they are shown: by provider, from z to a. */
export function sortedPayments({ payments }: Pick<Order, 'payments'>): OrderPayment[] {
  return [...payments].sort((a, b) => b.provider.localeCompare(a.provider));
}

/** Whom a sale was made for: the person where anything is known of one, else the company. */
export function identityOf({ pf, pj }: OrderCustomer): { document: string; name: string } {
  return pf && Object.values(pf).some(Boolean)
    ? { document: pf.cpf ?? '', name: pf.first_name ?? '' }
    : { document: pj?.cnpj ?? '', name: pj?.name ?? '' };
}

/** How much of a product was bought: "3", "850 g", "1,5 kg". */
export function quantityText(item: Pick<OrderItem, 'is_bulk' | 'bulk_quantity' | 'quantity'>): string {
  const grams = item.is_bulk ? item.bulk_quantity : null;
  if (typeof grams !== 'number') return String(item.quantity);
  if (grams < 1000) return `${grams} g`;
  if (grams % 1000 === 0) return `${withThousands(grams / 1000)} kg`;
  return `${(Math.round(grams / 100) / 10).toFixed(1).replace('.', ',')} kg`;
}

/** A Pix can be paid on its order's day only, by the phone's calendar. An order without a date is of today. */
export function isPixExpired(orderDate: string | undefined, now = new Date()): boolean {
  if (!orderDate) return false;
  // A day without a time would be read as UTC, which in Brazil is the day before.
  const ordered = new Date(orderDate.includes('T') ? orderDate : `${orderDate}T00:00`);
  return ordered.toDateString() !== now.toDateString();
}
