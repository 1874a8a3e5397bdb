import type { CartRecord } from './cart-record.ts';
import type { Cart, DeliveryType } from './carts.ts';
import { moment } from './dates.ts';
import { cents, sum } from './items.ts';
import { statusNames } from './order-statuses.ts';
import type { Address } from './places.ts';
import type { SellerCustomer } from './sales-force.ts';
import { linesByOrder, shopOf, type Store } from './stores.ts';

/** A cart that was bought. */
export interface Order {
  record: ReturnType<typeof newRecord>;
  cart: Cart;
  /** The cart as it was sent to the app when it was bought, with the prices of that moment. */
  bought: CartRecord;
  /** The statuses that the order passes when all goes well. */
  way: number[];
  /** When the order last changed its status, as `Date.now()` gives it. */
  movedAt: number;
  /** How many Pix codes the order has had, and whether the last one can still be paid. */
  pix: { codes: number; open: boolean };
  /** What the order took from stock and credit. It is given back when the order is called off. */
  took: { stock: boolean; credit?: { customer: string; amount: number } };
  /** The orders into which the store splits this one; empty when everything travels together. */
  subOrders: { id: number; items: OrderItem[] }[];
  hasInvoice: boolean;
  commission: number;
}

/** An order that repeats. */
export interface Subscription {
  id: number;
  order: Order;
  /** Id of one of `frequencies`. */
  frequency: number;
  /** Ids of the order's lines that were taken out. */
  removed: number[];
}

export type OrderRecord = Order['record'] & { order_set: OrderRecord[] };
type OrderItem = ReturnType<typeof orderItem>;
export type OrderCustomer = ReturnType<typeof orderCustomer>;

export interface OrderPayment {
  provider: string;
  installments: number;
  card_last_four: string | null;
  data: { card_brand: string | null };
}

/** How an order gets to its buyer, and what the delivery costs. */
export interface Shipping {
  type: DeliveryType;
  address?: Address;
  fee: number;
}

/** What an order costs: its products, less discounts and coupon, with service and delivery fee. */
export function amountsOf(cart: CartRecord, delivery_tax: number) {
  const isCoupon = ({ campaign_type }: { campaign_type: string }) => campaign_type === 'DISCOUNT_CUPOM';
  const cupom_discount = cart.discounts.find(isCoupon)?.discount ?? null;
  const total_discounts = sum(cart.discounts, (entry) => (isCoupon(entry) ? 0 : entry.discount));
  const service_tax = cents(cart.tax + cart.total_additionals);
  const { total_price } = cart;
  const total = cents(total_price - total_discounts - (cupom_discount ?? 0) + service_tax + delivery_tax);
  return {
    total_price,
    total_discounts,
    cupom_discount,
    service_tax,
    delivery_tax,
    total_price_with_tax: total,
    payed_amount: total,
  };
}

/** The record of an order that isn't paid yet and has no status. */
export function newRecord(id: number, store: Store, cart: CartRecord, { type, address, fee }: Shipping) {
  const { company_name, full_address, phone } = store;
  return {
    id,
    order_number: String(800_000 + id),
    external_code: null as string | null,
    ordered_at: moment(Date.now()),
    title: '',
    status: 0,
    history: [] as ReturnType<typeof historyEntry>[],
    reviewed: false,
    is_c2c_order: false,
    is_external_sale: store.is_external_sale,
    c2c_customer: null as OrderCustomer | null,
    distribution_center: store.is_distribution_center || cart.distribution_center !== null,
    reseller_establishment: false,
    delivery_type: type,
    delivery_code: String(1000 + ((id * 37) % 9000)),
    verification_code: String(1000 + ((id * 53) % 9000)),
    shipping_address: address
      ? {
          street: address.street,
          number: address.number ?? 'S/N',
          district: address.district,
          city: address.city,
          state: address.state,
        }
      : null,
    // An order of electronics has its seller's name, but the id of the electronics store: there it is bought again or
    // paid in another way.
    market: { id: shopOf(store), company_name, full_address, phone },
    items: cart.items.map(orderItem),
    product_images: cart.items.map(({ product }) => product.image),
    external_cart_id: cart.id,
    payments: [] as OrderPayment[],
    cashback_used: 0,
    ...amountsOf(cart, fee),
  };
}

export function historyEntry(status: number, time: number) {
  return { status, status_display: statusNames[status], created_at: moment(time) };
}

/** The lines of each order into which a store splits this cart; none when everything travels together. */
export function linesOfSubOrders(store: Store, cart: CartRecord): OrderItem[][] {
  const groups = linesByOrder(store, cart.items);
  return groups.length > 1 ? groups.map((lines) => lines.map(orderItem)) : [];
}

/** An order as its own page gets it: the status is a number. */
export function orderRecord({ record, subOrders }: Order): OrderRecord {
  const order_set = subOrders.map(({ id, items }, index) => ({
    ...record,
    id,
    order_number: `${record.order_number}-${index + 1}`,
    items,
    product_images: items.map(({ image }) => image),
    total_price: sum(items, (item) => item.total_price),
    order_set: [],
  }));
  return structuredClone({ ...record, order_set });
}

/** An order as a list gets it: the status is a record. */
export function orderRow(order: Order) {
  const { status } = order.record;
  return { ...orderRecord(order), status: { id: status, name: statusNames[status] } };
}

/** A partner's sale as the list of his sales gets it. */
export function saleRow(order: Order) {
  const { c2c_customer: buyer, market, status } = order.record;
  return {
    ...orderRow(order),
    c2c_customer_name: `${buyer?.first_name ?? ''} ${buyer?.last_name ?? ''}`.trim(),
    c2c_customer_company_name: buyer?.pj.name ?? null,
    market_name: market.company_name,
    commission_total: order.commission,
    status_display: statusNames[status],
  };
}

export function newestFirst(orders: Order[]): Order[] {
  return orders.toSorted(
    ({ record: a }, { record: b }) => b.ordered_at.localeCompare(a.ordered_at) || b.id - a.id,
  );
}

/** The buyer of a sale. Of a buyer who isn't registered the servers know only phone and e-mail. */
export function orderCustomer(
  customer: Partial<Pick<SellerCustomer, 'name' | 'document' | 'fantasy_name'>> | undefined,
  phone: string,
  email: string,
) {
  const { name = '', document = '', fantasy_name = null } = customer ?? {};
  const isCompany = document.length === 14;
  const [first_name, ...rest] = name.split(' ');
  const person = { first_name, last_name: rest.join(' '), cpf: isCompany ? '' : document };
  return {
    type: isCompany ? 'pj' : 'pf',
    pf: isCompany ? {} : person,
    pj: isCompany ? { name, trading_name: fantasy_name, cnpj: document } : {},
    ...person,
    initial_email: email,
    initial_phone: phone,
  };
}

function orderItem({ id, quantity, price, total_price, product, bonus }: CartRecord['items'][number]) {
  const hasGifts = Array.isArray(bonus) && bonus.length > 0;
  const gifts = (hasGifts && product.campaignsData.targetItems) || [];
  return {
    id,
    name: product.name,
    image: product.image,
    quantity,
    price,
    total_price,
    is_bulk: product.is_bulk,
    bulk_quantity: product.is_bulk ? quantity * product.bulk_portion : null,
    bulk_price: product.bulk_price,
    has_ocurrence: false,
    replaced_by: null as { name: string; image: string; quantity: number; price: number } | null,
    product_replaced: null as number | null,
    bonus: gifts.map(({ detail }) => ({ barcode: detail.barcode, money_discount: 0, is_bonus: true })),
  };
}
