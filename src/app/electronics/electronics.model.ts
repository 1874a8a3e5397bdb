import type { CartItem } from '../cart/cart.model';
import type { DeliveryType } from '../cart/checkout-request.model';
import type { PaymentEntry, SavedCard } from '../checkout/payment.model';
import type { MarketId } from '../markets/market.model';
import type { AddressParts } from './address-line';

/** What may be delivered to an address or picked up near it. */
export interface MarketDelivery {
  /** Empty when the items aren't delivered there. */
  delivery: DeliveryOffer | Record<string, never>;
  pickup: { options: PickupOption[] };
}

export interface DeliveryOffer {
  market?: { information_delivery: string };
  /** Goes back whole with the order. */
  delivery_data: { content: { delivery_tax?: number | null; items: OfferedItem[] } };
}

export interface PickupOption {
  market: {
    id: MarketId;
    company_name: string;
    full_address: string;
    information_pickup: string;
    coordinates: { lat: number; lng: number };
  };
  items: OfferedItem[];
  /** Kilometres from the chosen address, added by the store picker. */
  distance?: string;
}

/** The product as one seller or store offers it: a cart line changes to this id. */
export interface OfferedItem {
  id: number | string;
}

export interface MarketDeliveryRequest {
  coordinates: { latitude: number; longitude: number };
  items: { sku: string; quantity: number }[];
}

/** The lines of a cart that one store sells in one way: ordered and paid on their own. */
export interface CartPackage {
  /** By this the checkout knows the package, whatever later splits call it. */
  id: number;
  /** The package's own cart, under the id of the newest split. */
  cart_id: number;
  market_id: MarketId;
  delivery_type: DeliveryType;
  items: CartItem[];
  total_price: number;
  total_additionals: number;
  discounts: { discount: number }[];

  // Added by the checkout.
  package_name?: string;
  total_discounts?: number;
  market_delivery?: MarketDelivery;
  /** Absent while the customer hasn't settled how to pay. */
  payments?: PackagePayment;
  value_with_tax?: number;
  /** What its order holds, whatever is chosen or offered since. */
  order?: { lines: PackageLine[]; address?: AddressParts | null; fee?: number };
  /** Once it is ordered. */
  order_id?: number | string;
  /** Its order was found cancelled or expired. */
  is_called_off?: boolean;
}

/** As much of a line as shows. */
export interface PackageLine extends Pick<CartItem, 'id' | 'quantity' | 'price'> {
  product: { name: string; image?: string | null };
}

/** `amount` covers the products only, `price` is one instalment of all that a card is charged. */
export type PackagePayment = PaymentEntry & { type: PaymentChoice['type']; price?: string };

export interface InstallmentLine {
  id: number;
  installment: number;
  /** Not cut to cents. */
  price: number;
  installment_text: string;
}

/** Amounts with a point and two decimals. */
export interface CheckoutResume {
  total_order: string;
  taxes: string;
  services: string;
  discounts: string;
  total_price: string;
}

/** A saved card or Pix, from which a package's payment is chosen. */
export type PaymentChoice = Partial<SavedCard> & {
  type: 'card' | 'pix';
  brand: string;
  default: boolean;
  /** The most instalments. */
  installment?: number;
  paymentId?: number;
  name?: string;
  number?: string;
};

/** An offer that a cart line is added as, or swapped to. */
export interface ChosenOffer {
  id: OfferedItem['id'];
  delivery_type: DeliveryType;
}

/** What is offered for one cart line, together with what the customer chose. */
export type ItemDelivery = MarketDelivery & {
  delivery_type: CartItem['delivery_type'];
  product: CartItem['product'];
  item_id: number;
  price: number;
  total_discount: number;
  quantity: number;
};
