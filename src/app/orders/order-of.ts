/*
 * Turns the server's loosely typed answers into the orders and Pix charges that the app works
 * with. Tables of fields say which values are to be texts, numbers, dates or flags, and the
 * readers of records apply them. A single order and the rows of a list then both pass through
 * `withAll`, which fills in amounts, status and lists, so that code behind it need not check for
 * them. A Pix charge has its own path and is either whole, null or an error.
 */
import { foundRecordOf, innerRecordsOf, recordOf, recordsOf, storedRecordOf } from '../shell/core/records-of';
import { type Fields, settled } from '../shell/core/settled';
import type {
  Order,
  OrderCustomer,
  OrderHistoryEntry,
  OrderItem,
  OrderPayment,
  OrderRow,
  OrderStatus,
  PixCharge,
} from './order.model';

/** 0 where the server tells none. */
const amounts = [
  'total_price',
  'total_price_with_tax',
  'total_discounts',
  'cupom_discount',
  'service_tax',
  'delivery_tax',
  'cashback_used',
] as const;

const person: Fields<NonNullable<OrderCustomer['pf']>> = { texts: ['first_name', 'last_name', 'cpf'] };

const shown: Fields<Order> = {
  texts: ['order_number', 'external_code', 'title'],
  numbers: [...amounts, 'payed_amount'],
  dates: ['ordered_at'],
  flags: ['reviewed', 'is_c2c_order'],
  textsOrNumbers: ['delivery_code', 'verification_code'],
  records: {
    c2c_customer: {
      texts: ['first_name', 'last_name', 'cpf', 'initial_email', 'initial_phone'],
      records: { pf: person, pj: { texts: ['name', 'trading_name', 'cnpj'] } },
    },
    shipping_address: { texts: ['street', 'number', 'district', 'city', 'state'] },
    market: { texts: ['company_name', 'full_address'] },
  },
};

const item: Fields<OrderItem> = {
  texts: ['name', 'image'],
  numbers: ['quantity', 'price', 'total_price', 'bulk_quantity', 'bulk_price'],
  flags: ['is_bulk', 'has_ocurrence'],
};

/** A server's order with all its lists, and with numbers for the amounts that may come as texts. */
export function orderOf(answer: unknown): Order {
  // Unlike a row of a list, a single order must come with a store that has an `id`.
  return withAll(recordOf<Order>(answer, 'id', hasMarket, shown));
}

/** The orders of a list. Its cards read nothing but the store's name, and may get no more of the store. */
export function ordersOf(list: unknown): OrderRow[] {
  // The empty store lets a card read `market.company_name` without a check, and the row stays in
  // the list.
  return recordsOf<OrderRow>(list, 'id', shown).map((row) => withAll({ ...row, market: row.market ?? {} }));
}

/**
 * The order of the spreads matters: what stands below `...order` replaces the server's value of
 * the same name. An unknown `payed_amount` becomes null and not 0, since 0 would claim that
 * nothing was paid.
 */
function withAll<Row extends OrderRow>(order: Row): Row {
  // `shown` doesn't cover this field, so its declared type proves nothing yet: it is taken as
  // unknown and checked below.
  const images: unknown = order.product_images;
  return {
    ...order,
    ...Object.fromEntries(amounts.map((name) => [name, order[name] ?? 0])),
    status: statusOf(order.status),
    history: innerRecordsOf<OrderHistoryEntry>(order.history, {
      texts: ['status_display'],
      numbers: ['status'],
      dates: ['created_at'],
    }),
    items: innerRecordsOf<OrderItem>(order.items, 'name', item).map(itemOf),
    product_images: Array.isArray(images)
      ? images.filter((image): image is string => typeof image === 'string')
      : undefined,
    order_set: innerRecordsOf<Order>(order.order_set, 'id'),
    payments: innerRecordsOf<OrderPayment>(order.payments, 'provider', {
      texts: ['card_last_four'],
      numbers: ['installments'],
      records: { data: { texts: ['card_brand'] } },
    }),
    payed_amount: order.payed_amount ?? null,
  };
}

/**
 * Null while there is no code: the server may make it only some seconds after the order. Nobody is asked to pay an amount
 * that can't be told.
 */
export function pixChargeOf(answer: unknown): PixCharge | null {
  const fields: Fields<PixCharge> = { texts: ['pix_qrcode'], numbers: ['amount', 'status'] };
  const charge = foundRecordOf<PixCharge>(answer, fields);
  // The code is looked at first, so an answer without one gives null whatever its amount. Only a
  // charge with a code has to pass `hasAmount`.
  return charge?.pix_qrcode ? recordOf<PixCharge>(charge, hasAmount) : null;
}

/**
 * The status comes as a record or as a bare value. A record with the id '6' is kept with the
 * number 6, a bare '22' becomes 22, and 'pago' becomes undefined.
 */
function statusOf(status: unknown): Order['status'] {
  const named = storedRecordOf<OrderStatus>(status, { texts: ['name'], numbers: ['id'] });
  return named ?? settled({ status } as { status?: number }, { numbers: ['status'] }).status ?? undefined;
}

function hasMarket({ market }: Order): boolean {
  return !!storedRecordOf<Order['market']>(market, 'id');
}

function hasAmount({ amount }: PixCharge): boolean {
  // An amount of 0 passes: only a missing one is turned away.
  return typeof amount === 'number';
}

/**
 * The substitute gets only its quantity and price filled in, so its `total_price` and bulk values
 * may still be missing.
 */
function itemOf(line: OrderItem): OrderItem {
  const substitute = storedRecordOf<OrderItem>(line.replaced_by, 'name', item);
  return {
    ...counted(line),
    total_price: line.total_price ?? 0,
    bulk_quantity: line.bulk_quantity ?? null,
    bulk_price: line.bulk_price ?? 0,
    replaced_by: substitute && counted(substitute),
  };
}

function counted(line: OrderItem): OrderItem {
  return { ...line, quantity: line.quantity ?? 0, price: line.price ?? 0 };
}
