export interface Buyer {
  /** Id of the user who fills the cart. */
  owner: number;
  /** The CPF or CNPJ of the one for whom he buys, himself or a customer, in digits. */
  document: string;
}

/** One open cart. It holds what was chosen; what that costs is worked out whenever it is read. */
export interface Cart extends Buyer {
  id: number;
  store: number;
  /** The distribution centre that sends its products, when that isn't the store itself. */
  center: number | null;
  lines: CartLine[];
  coupon?: string;
  /** As `Date.now()` gives it. */
  changedAt: number;
  /** Items of which the next check finds fewer or none, by number: "due" until then, "over" afterwards. */
  surprises: Record<number, 'due' | 'over'>;
  /** For the electronics store: the ids of the cart's packages, by seller and way of delivery. */
  packageIds: Record<string, number>;
}

export type DeliveryType = 'delivery' | 'pickup';

export interface CartLine {
  id: number;
  product: number;
  /** Id of the chosen model. */
  reference?: number;
  /** Id of the discount list or combo. */
  campaign?: number;
  /** Portions of what is sold by weight. */
  quantity: number;
  /** Ids of services. */
  additionals: number[];
  /** A seller's own price of one unit. */
  price?: number;
  /** Id of the wholesale campaign whose price was asked for. */
  storedCampaign?: number;
  /** Token of a loyalty offer. */
  validation?: string;
  deliveryType?: DeliveryType;
}
