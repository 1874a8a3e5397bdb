import type { ListedMarket, MarketId } from '../markets/market.model';

export type ProductId = number | string;

/** A product of one store, as the product index, the catalogue or a campaign describes it. */
export interface Product extends Segmented {
  id: ProductId;
  /** Its key in the product index. */
  objectID?: string;
  sku: string;
  barcode: string;
  name: string;
  brand: string;
  category: string;
  category_id: number;
  /** Department. */
  main: number | null;
  variant_name?: string;
  market: MarketId;
  market_id: MarketId;
  market_name: string;
  /** Markup. */
  description: string;
  image: string;
  small_image: string;
  gallery: { url: string; order: number }[];
  resized_image?: { image_h200: string };
  seal_value?: string;
  seal_color?: string;

  /** Of one unit, or of one portion of a product sold by weight. */
  price: number;
  low_price: number | null;
  is_low_price: boolean;
  old_price: number;
  sale_price: number;
  /** The most that a seller may ask; none or 0 for a fixed price. */
  max_price: number | null;

  measure: number | string;
  measure_type: string;
  /** Sold by weight. Both fields say the same. */
  bulk: boolean;
  is_bulk: boolean;
  /** In grams. */
  bulk_portion: number;
  /** Of a kilogram. */
  bulk_price: number;
  quantity_per_box: number | null;
  unity_type: string | null;
  package_type_obj?: { value: string; plural: string } | null;

  is_mva: boolean;
  /** Minimum quantity. */
  mva: number;
  /** From `mva` units on, the wholesale price holds. */
  use_wholesale_rule: boolean;
  wholesale_sale_price: number | null;
  is_wholesale: boolean;
  wholesale_quantity: number;
  use_portion_in_wholesale: boolean;
  sale_in_multiple: boolean;
  multiple: number | string;
  external_multiple: number;
  amount_in_stock: number;
  order_purchase_limit: number | null;

  icms: number | null;
  /** The price grows by `icms` per cent for buyers who pay that tax. */
  sale_price_icms: boolean;
  /** Counts only while `icms` is null. */
  internal_st: number | null;

  campaignsData: ProductCampaign | Record<string, never> | null;
  productsCampaignCashback: CashbackCampaign | null;
  /** Token of a loyalty offer; goes back with the cart line. */
  validation: string | null;
  /** Set by the loyalty list, which also puts the loyalty price into `low_price`. */
  is_vendaro_campaign?: boolean;
  vendaro_campaign?: LoyaltyPriceCampaign;
  additionals: AdditionalService[];
  /** Models of the product. */
  references: {
    id: number;
    reference_description: string;
    resized_image: { image_h200: string } | null;
    url: string;
  }[];
  is_from_distribution_center: boolean;
  for_sale: boolean;
}

export interface AdditionalService {
  id: number;
  name: string;
  description: string;
  price: number;
}

export interface ProductCampaign {
  id: number;
  campaignNumber: number | string;
  campaignType: string;
  /** A closed combo, to which no rule applies. */
  isSynthetic: boolean;
  quantityTrigger?: number;
  amountTrigger?: number;
  discountOverall?: number | string;
  originItems?: { trigger: number }[];
  targetItems?: {
    quantityToReceive: number;
    detail: Pick<Product, 'image' | 'brand' | 'name' | 'measure' | 'measure_type' | 'barcode' | 'sku'>;
  }[];
  /** Unit prices by the quantity from which they hold. */
  progressiveTriggers?: Record<string, number>;
  seal_value?: string;
  seal_color?: string;
  seal?: string;
  title: string;
  description: string;
}

export interface CashbackCampaign {
  code: string;
  ean: string;
  description: string;
  cashback: boolean;
  qnt_minimum: number;
  cashback_amount_receive: number;
  is_percentage: boolean;
  /** The most units for one document; 0 for any number. */
  value_max_document: number;
  num_supply_days: number;
  num_credit_days: number;
}

/** A price that holds from a quantity on, and up to another. */
export interface CampaignTerms {
  /** Of a unit, or of a kilogram of what is sold by weight. */
  price: number;
  portion_price: number;
  min_quantity: number;
  max_quantity: number | null;
  /** The same limits for products sold by weight. */
  on_min_quantity: number;
  on_max_quantity: number | null;
  seal_value: string;
  seal_color: string;
}

export type LoyaltyPriceCampaign = CampaignTerms;

/** A price that a campaign grants one customer. */
export interface CampaignItem {
  data: CampaignTerms & {
    /** The product's `sku`. */
    product_id: string;
    /** 8 and 9: a price from a minimum on. 14: a benefit on the last unit of each group. */
    campaing_type: number;
  };
  /** With code 1 the last unit costs `value` reais, with code 2 it has `value` per cent off. */
  extras?: { benefit_type: { code: number; value: number } };
  validation: string | null;
}

/** The terms of a customer's own campaign on its product, with what the app works out. */
export type SegmentedCampaign = CampaignItem['data'] & {
  campaing_name?: 'SEGMENTED_CAMPAIGN' | 'TAKE_MORE_PAY_LESS';
  extras?: CampaignItem['extras'];
  /** With code 1 the saving of a group, with code 2 the price of its last unit. */
  calculated_price?: number;
  /** With code 1 the price of a group's last unit, with code 2 the saving. */
  discount_price?: number;
};

/** What a customer's own campaign writes on a product or a cart line. */
export interface Segmented {
  is_segmented_campaign?: boolean;
  is_take_more_pay_less?: boolean;
  segmented_campaign?: SegmentedCampaign | null;
  segmented_campaign_original_price?: number;
  /** What a unit costs without the campaign, with the buyer's tax. */
  normal_price?: number;
}

/** How much of one campaign is left for the customer. */
export interface CampaignLimits {
  MoneyLimit?: number | null;
  QuantityLimit?: number | null;
  /** Of a progressive discount. */
  max_quantity?: number | null;
}

/** Several products of a selection, sold together. */
export interface Pack {
  id: number;
  name: string;
  sku: string;
  barcode: string;
  category: { id: number; name: string } | null;
  price: number;
  /** 0 for none. */
  low_price: number;
  resized_image: { image_200x200: string } | null;
  items: { order: number; quantity: number; product: Product }[];
}

/** A store of a city with those of its products that match a search. */
export type MarketWithProducts = ListedMarket & {
  delivery_radius?: string;
  products: FoundProduct[];
};

/** A product as the search across stores gives it, where a seal is a picture. */
export type FoundProduct = Product & { seal?: string; resized_seal?: { image_h50?: string } | null };
