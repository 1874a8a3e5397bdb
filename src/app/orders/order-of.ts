import { innerRecordsOf, recordOf, recordsOf, storedRecordOf } from '../shell/core/records-of';
import type { Order, OrderHistoryEntry, OrderItem, OrderPayment, PixCharge } from './order.model';

/** A server's order with all its lists, and with numbers for the amounts that may come as texts. */
export function orderOf(answer: unknown): Order {
  const order = recordOf<Order>(answer, 'id', hasMarket);
  const images: unknown = order.product_images;
  return {
    ...order,
    history: innerRecordsOf<OrderHistoryEntry>(order.history),
    items: innerRecordsOf<OrderItem>(order.items, 'name').map(itemOf),
    product_images: Array.isArray(images) ? order.product_images : undefined,
    order_set: innerRecordsOf<Order>(order.order_set, 'id'),
    payments: innerRecordsOf<OrderPayment>(order.payments, 'provider'),
    total_price: numberOf(order.total_price) ?? 0,
    total_price_with_tax: numberOf(order.total_price_with_tax) ?? 0,
    total_discounts: numberOf(order.total_discounts) ?? 0,
    cupom_discount: numberOf(order.cupom_discount) ?? 0,
    service_tax: numberOf(order.service_tax) ?? 0,
    delivery_tax: numberOf(order.delivery_tax) ?? 0,
    cashback_used: numberOf(order.cashback_used) ?? 0,
    payed_amount: numberOf(order.payed_amount),
  };
}

export function ordersOf(list: unknown): Order[] {
  return recordsOf<Order>(list, 'id', hasMarket).map(orderOf);
}

/** Nobody is asked to pay an amount that can't be told. */
export function pixChargeOf(answer: unknown): PixCharge {
  const charge = recordOf<Partial<PixCharge>>(answer, ({ amount }) => numberOf(amount) !== null);
  return {
    pix_qrcode: typeof charge.pix_qrcode === 'string' ? charge.pix_qrcode : '',
    amount: Number(charge.amount),
    status: Number(charge.status),
  };
}

function hasMarket({ market }: Order): boolean {
  return !!storedRecordOf<Order['market']>(market, 'id');
}

function itemOf(item: OrderItem): OrderItem {
  const substitute = storedRecordOf<OrderItem>(item.replaced_by, 'name');
  return {
    ...counted(item),
    total_price: numberOf(item.total_price) ?? 0,
    bulk_quantity: numberOf(item.bulk_quantity),
    bulk_price: numberOf(item.bulk_price) ?? 0,
    replaced_by: substitute && counted(substitute),
  };
}

function counted(item: OrderItem): OrderItem {
  return { ...item, quantity: numberOf(item.quantity) ?? 0, price: numberOf(item.price) ?? 0 };
}

function numberOf(value: unknown): number | null {
  const number = typeof value === 'string' ? parseFloat(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}
