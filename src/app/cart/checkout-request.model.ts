export type DeliveryType = 'delivery' | 'pickup';

/** What the store does about a product that it lacks; empty where nobody was asked. */
export type MissingProductAnswer = 'CALL_ME' | 'AUTHORIZE_REPLACEMENT' | 'PROCEED' | '';

/** An order as a checkout has put it together. Payments and offers travel as they are given. */
export interface CheckoutRequest {
  cart: number | string;
  deliveryType: DeliveryType;
  /** 0 handed over by the courier, 1 left at the front desk, -1 picked up. */
  delivery_option: -1 | 0 | 1;
  /** For a delivery only. */
  addressId?: number;
  payments: readonly object[];
  cpf_on_invoice?: boolean;
  seller_token?: string | null;
  occurence_action: MissingProductAnswer | null;
  is_nf_requested?: boolean;
  /** The cart's free-shipping campaign. */
  campaign_discount?: object | null;
  /** 2 on iOS, 1 elsewhere. */
  platform: 1 | 2;
  no_delivery_preference?: boolean;
  delivery_starts_at?: string | null;
  delivery_ends_at?: string | null;
  /** The chosen delivery offer of an electronics package. */
  delivery_data?: object | null;
}

/** A partner's sale that the buyer pays through a link. */
export interface PaymentLinkRequest extends Pick<CheckoutRequest, 'deliveryType' | 'payments'> {
  cart?: CheckoutRequest['cart'];
  initial_phone: string;
  initial_email?: string | null;
}

export type PaymentChangeRequest = Pick<
  CheckoutRequest,
  'cart' | 'deliveryType' | 'addressId' | 'payments' | 'occurence_action'
>;

export interface PlacedSale {
  order_id: number;
  order_number_sequential?: number | string;
}
