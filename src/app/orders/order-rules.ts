import { withThousands } from '../shell/widgets/with-thousands';
import {
  type Order,
  type OrderCustomer,
  type OrderItem,
  type OrderPayment,
  orderStatus,
} from './order.model';

const { outForDelivery, readyForPickup, delivered, awaitingPayment } = orderStatus;

/** An order in one of them is over. How it ended, only the status's name tells. */
const finished = [delivered, 7, 8, 21];

/** What the servers' names of a status tell, exactly as they write them. Any other name says neither. */
const pending = ['Pagamento pendente'];
const paid = [
  'Pagamento confirmado',
  'Pronto para coleta',
  'Pronto para entrega',
  'Pronto para retirada',
  'Entregue',
];
const calledOff = ['Cancelado', 'Pagamento Expirado'];
/** The payment is over, in whichever way. */
const settled = ['Pagamento finalizado'];

/** Why nothing of an order is left to pay. */
export interface PaymentEnding {
  isPaid: boolean;
  /** For the customer: "Pagamento confirmado". */
  text: string;
}

export const calledOffEnding: PaymentEnding = { isPaid: false, text: 'Este pedido foi cancelado ou expirou' };

/** A status that an order has had. Both may be missing. */
interface Stage {
  id?: number | null;
  name?: string | null;
}

type Course = Pick<Order, 'status' | 'history'>;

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
  return finished.some((status) => status === statusIdOf(order));
}

export function isCalledOff(order: Course): boolean {
  return isNamed(stagesOf(order).at(-1), calledOff);
}

export function isPaid(order: Course & Pick<Order, 'delivery_type'>): boolean {
  const handedOver = order.delivery_type === 'pickup' ? readyForPickup : outForDelivery;
  return stagesOf(order).some(
    (stage) => stage.id === delivered || stage.id === handedOver || isNamed(stage, paid),
  );
}

/** Called off after it had only waited for its payment. */
export function wasNeverPaid(order: Course): boolean {
  return (
    isCalledOff(order) && stagesOf(order).every((stage) => isPending(stage) || isNamed(stage, calledOff))
  );
}

/** Undefined while the order may still be paid: an unknown status shuts no door. */
export function paymentEnding(order: Course & Pick<Order, 'delivery_type'>): PaymentEnding | undefined {
  const now = stagesOf(order).at(-1);
  if (!now || isPending(now)) return undefined;
  if (isCalledOff(order)) return calledOffEnding;
  const isDelivered = now.id === delivered;
  const isOver = !isDelivered && finished.some((id) => id === now.id);
  if (!isOver && isPaid(order)) return { isPaid: true, text: 'Pagamento confirmado' };
  return isOver || isNamed(now, settled)
    ? { isPaid: false, text: now.name || 'Este pedido foi finalizado' }
    : undefined;
}

export function awaitsPayment(order: Course): boolean {
  const now = stagesOf(order).at(-1);
  return !!now && isPending(now);
}

/** Its Pix may still be paid, or its code may be on its way. */
export function awaitsPix(order: Order): boolean {
  return !paymentEnding(order) && order.payments.some(({ provider }) => provider === 'pix');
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

/** All statuses that the order is known to have had, the newest last. Its own field may be newer than its history. */
function stagesOf({ status, history }: Course): Stage[] {
  const stages = history.map((entry): Stage => ({ id: entry.status, name: entry.status_display }));
  const now: Stage = typeof status === 'object' ? status : { id: status };
  const isNews = now.id ? now.id !== stages.at(-1)?.id : !!now.name;
  return isNews ? [...stages, now] : stages;
}

function isPending(stage: Stage): boolean {
  return stage.id === awaitingPayment || isNamed(stage, pending);
}

function isNamed(stage: Stage | undefined, names: string[]): boolean {
  return !!stage?.name && names.includes(stage.name);
}
