import type { Market, MarketId } from '../markets/market.model';

export type ProductId = number | string;

/** A product of one store, as the product index, the catalogue or a campaign describes it. */
export interface Product {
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
  normal_price: number;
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
  price: number | string;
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

/** A price that a campaign grants one customer. */
export interface CampaignItem {
  data: {
    /** The product's `sku`. */
    product_id: string;
    campaing_type: number;
    price: number;
    portion_price: number;
    min_quantity: number;
    max_quantity: number | null;
    /** The same limits for products sold by weight. */
    on_min_quantity: number;
    on_max_quantity: number | null;
    seal_value: string;
    seal_color: string;
  };
  extras?: { benefit_type: { code: number; value: number } };
  validation: string | null;
}

/** How much of one campaign is left for the customer. */
export interface CampaignLimits {
  MoneyLimit: number;
  QuantityLimit: number;
}

/** Several products of a selection, sold together. */
export interface Pack {
  id: number;
  name: string;
  sku: string;
  barcode: string;
  category: { id: number; name: string };
  price: number;
  /** 0 for none. */
  low_price: number;
  resized_image: { image_200x200: string };
  items: { order: number; quantity: number; product: Product }[];
}

/** A store of a city with those of its products that match a search. */
export type MarketWithProducts = Market & {
  delivery_radius?: string;
  distance?: string;
  products: Product[];
};
