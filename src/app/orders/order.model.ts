import type { DeliveryType } from '../cart/checkout-request.model';
import type { MarketId } from '../markets/market.model';

export type OrderId = number | string;

/** A cart that was bought. Amounts are reais. */
export interface Order {
  id: number;
  /** The number that people read, and the code of a pick-up. */
  order_number: string;
  external_code?: string | null;
  ordered_at: string;
  /** The name of a saved order. */
  title?: string;
  /** A record in lists, a number in the detail. */
  status?: OrderStatus | number;
  /** Oldest first. */
  history: OrderHistoryEntry[];
  reviewed?: boolean;
  /** A sale that the user made for somebody else. */
  is_c2c_order?: boolean;
  c2c_customer?: OrderCustomer | null;
  delivery_type: DeliveryType;
  delivery_code?: string | number | null;
  verification_code?: string | number | null;
  shipping_address?: Partial<
    Record<'street' | 'number' | 'district' | 'city' | 'state', string | null>
  > | null;
  market: { id: MarketId; company_name?: string; full_address?: string };
  /** Without those of the sub-orders. */
  items: OrderItem[];
  product_images?: string[];
  /** The sub-orders, where a store splits an order. */
  order_set: Pick<Order, 'id'>[];
  /** The cart from which it was placed. */
  external_cart_id?: number | string | null;
  payments: OrderPayment[];
  /** Of the products alone. */
  total_price: number;
  total_price_with_tax: number;
  total_discounts: number;
  cupom_discount: number;
  service_tax: number;
  /** Zero or less is a free delivery. */
  delivery_tax: number;
  cashback_used: number;
  /** What was charged; null where the server doesn't say. */
  payed_amount: number | null;
}

export interface OrderStatus {
  id: number;
  name: string;
}

export interface OrderHistoryEntry {
  status: number;
  status_display: string;
  created_at?: string | null;
}

export interface OrderItem {
  id: number;
  name: string;
  image?: string | null;
  quantity: number;
  /** Of one unit. */
  price: number;
  total_price: number;
  /** Sold by weight. */
  is_bulk?: boolean | null;
  /** In grams. */
  bulk_quantity?: number | null;
  /** Of one kilogram. */
  bulk_price: number;
  /** The store changed the line: the product was missing, or it was replaced. */
  has_ocurrence?: boolean;
  replaced_by?: Pick<OrderItem, 'name' | 'image' | 'quantity' | 'price'> | null;
  /** On a substitute: the id of the line that it replaces. */
  product_replaced?: number | null;
}

export interface OrderPayment {
  provider: string;
  installments?: number | null;
  card_last_four?: string | null;
  data?: { card_brand?: string | null } | null;
}

interface Person {
  first_name?: string | null;
  last_name?: string | null;
  cpf?: string | null;
}

/** For whom a sale was made: a person ("pf") or a company ("pj"). The other kind's record is empty. */
export interface OrderCustomer extends Person {
  type?: 'pf' | 'pj';
  pf?: Person | null;
  pj?: { name?: string | null; trading_name?: string | null; cnpj?: string | null } | null;
  initial_email?: string | null;
  initial_phone?: string | null;
}

/** As a list names it: its card may be all that the list is made for. The rest stands in the order itself. */
export type OrderRow = Omit<Order, 'market'> & { market: Partial<Order['market']> };

export interface OrderPage {
  results: OrderRow[];
  /** The address of the following page. */
  next: string | null;
}

export interface PixCharge {
  /** To copy and paste, and to draw as a QR code. */
  pix_qrcode: string;
  amount: number;
  /** Of the charge, not of its order: see `payablePix`. */
  status: number;
}

/** The status of a charge that can be paid. Why another one can't, only its order tells. */
export const payablePix = 6;

/** The statuses of an order that steer a screen. Any other is only shown by its name: see `paymentEnding`. */
export const orderStatus = {
  outForDelivery: 3,
  readyForPickup: 4,
  delivered: 6,
  awaitingPayment: 22,
};
