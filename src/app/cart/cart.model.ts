import type { MarketId } from '../markets/market.model';
import type {
  AdditionalService,
  LoyaltyPriceCampaign,
  Product,
  ProductCampaign,
  ProductId,
  SegmentedCampaign,
} from '../products/product.model';

/** What the customer buys in one store, from one warehouse: a store may hold several carts of a customer. */
export interface Cart {
  id: number;
  market_id: MarketId;
  market_name: string;
  market?: { id: MarketId; delivery_estimated_time: string };
  /** Where the goods come from, when that isn't the store itself. */
  distribution_center: { id: number } | null;
  items: CartItem[];
  /** Lines with taxes, before discounts, without services and fees. */
  total_price: number;
  /** Number of lines. */
  total_items_count: number;
  total_items?: number;
  /** Taxes contained in the total. */
  total_st: number;
  total_icms: number;
  /** Services, not contained in the total. */
  total_additionals: number;
  /** In kilograms. */
  total_weight: number;
  discounts: { discount: number; campaign_type: string }[];
  cupom?: { code: string };
  /** Service fee. */
  tax: number;
  delivery_tax: number | null;
  /** From this total on a company's buyer must identify himself. */
  limit_by_state: number;
  delivery_deadlines: { delivery: string; pickup: string };
  /** Departments of the lines, each once. */
  products_lines_ids: number[];
  updated_at: string;
}

export interface CartItem {
  id: number;
  sku: string;
  barcode: string;
  /** Portions, for products sold by weight. */
  quantity: number;
  /** Of one unit, without taxes. */
  price: number;
  /** With taxes. */
  total_price: number;
  /** Tax of the whole line. */
  st_value: number;
  /** Tax of one unit. */
  icms_value: number;
  /** What a campaign takes off the line. */
  total_discount: number;
  additionals: AdditionalService[];
  /** The gifts of a campaign, when it is a list. */
  bonus: Gift[] | number | null;
  campaign_data: ProductCampaign | null;
  /** The salesperson's list or combo that the line belongs to. An external sale groups its lines by it. */
  campaign: {
    id: number;
    name: string;
    image: string | null;
    campaign_type: 'SALES_FORCE_SUGESTION_LIST' | 'COMBO_FAMILY';
  } | null;
  campaigns: { discount: number; quantity_triggered: number; campaign_type: string }[];
  /** The customer's own campaign. */
  segmented_campaign?: SegmentedCampaign | null;
  is_segmented_campaign?: boolean;
  is_take_more_pay_less?: boolean;
  /** The token of the campaign that gives the line its price. Each change of the line sends it back. */
  validation: string | null;
  /** The chosen model. */
  reference: { id: number; image: string; reference_description: string } | null;
  delivery_type: 'delivery' | 'pickup' | null;
  product: Product;
}

export interface Gift {
  image: string;
  name: string | null;
  quantity: number;
}

/** A cart's totals after a change of it. */
export interface CartTotals {
  cart_id: number;
  total_price: number;
  total_items: number;
  detail?: 'Cart deleted';
}

/** Totals, a whole cart that the phone didn't know yet, or nothing once a cart is gone. */
export type CartChange = CartTotals | Cart | '';

/** One product of an add. */
export interface CartProductEntry {
  id: ProductId;
  /** Units to add. */
  quantity: number;
  /** Ids of services; an empty list keeps those that the line has. */
  additionals?: number[];
  /** Id of the model. */
  reference?: ProductId | null;
  /** A seller's own, or that of the campaign `bxcore_campaign_id`. */
  price?: number;
  bxcore_campaign_id?: number;
  campaign?: SegmentedCampaign | LoyaltyPriceCampaign | null;
  is_campaign?: boolean;
  bonus_limit_per_campaign?: number;
  validation?: string | null;
  extras?: SegmentedCampaign['extras'];
  delivery_type?: 'delivery' | 'pickup';
}

export interface CartAddition {
  market_id: MarketId;
  products: CartProductEntry[];
  document?: string;
  /** In the electronics store. */
  is_main?: true;
  /** Of a salesperson's discount list or combo. */
  campaign_id?: number | string;
  campaign_type?: string;
  price_table?: string;
}

/** The change of one line: `id` is the line's, and `quantity` what it holds from now on. */
export type CartLineUpdate = Partial<Omit<CartProductEntry, 'id'>> & { id: number; quantity: number };

/** What a request was to make of a cart. Deletions and the like name nothing. */
export interface CartWrite {
  added?: CartProductEntry[];
  updated?: CartLineUpdate;
}

/** What the server's check of prices and stock made of a cart. */
export interface CartCheck {
  updated: boolean;
  cart: Cart;
  updated_items: { item: { id: number } }[];
  removed_items: {
    total_price: number;
    product: Pick<Product, 'image' | 'name' | 'measure' | 'measure_type'>;
  }[];
}

export interface DistributionCenterOffer {
  /** The product's id in that centre, under which it is added. */
  id: ProductId;
  amount_in_stock: number;
  market?: { company_name: string; delivery_estimated_time: string };
}

/** A cart on paper, from a seller to his customer. */
export interface QuoteRequest {
  user_id?: number;
  file_type: 'pdf';
  user_document?: string;
  user_name?: string;
  seller_name?: string;
}
