import type { Product } from '../products/product.model';

/** Products that cost less when enough of them are bought together. */
export interface DiscountList {
  id: number;
  name: string;
  image: string;
  count_product_in_market: number;
  conventional_price: number;
  low_price: number;
  /** Ready to be shown, for a customer who pays ICMS. */
  conventional_price_icms: string | null;
  low_price_icms: string | null;
  discount_percent: number;
  /** The last day of the list. */
  end_date: string;
  /** So many different products must be bought; null for any number. */
  min_items_quantity: number | null;
  /** So much must be bought at conventional prices; null for any amount. */
  min_value: number | null;
}

/** A discount on all that is bought. It grows with each step that is complete, in their order. */
export interface ProgressiveCombo {
  id: number;
  name: string;
  banner_mobile: string;
  max_discount: number;
  campaign_type: string;
  /** The discount of each step in per cent. Like the steps, it comes only when one combo is asked for. */
  steps_discount?: number[];
  combo_items?: ComboItem[];
}

export interface ComboItem {
  name: string;
  short_description: string;
  product_families: ProductFamily[];
}

export interface ProductFamily {
  name: string;
  /** So many different products complete the family, whatever their quantities. */
  min_quantity: number;
  products: ComboProduct[];
}

export interface ComboProduct extends Product {
  /** `price` before taxes: what a discount is worked out on. */
  untaxed: number;
}

/** What a discount list says once it is opened. */
export interface DiscountListDetail {
  min_items_quantity: number | null;
  min_value: number | null;
  products: DiscountListItem[];
}

export interface DiscountListItem {
  objectID: string;
  sku: string;
  barcode: string;
  brand: string;
  name: string;
  image: string;
  /** On the shelf; `value` is the price within the list. */
  price: number;
  value: number;
  low_price: number;
  is_low_price: boolean;
  icms: number | null;
  quantity_per_box: number | null;
  is_bulk: boolean;
  min_quantity: number;
  is_required: boolean;
  additionals?: { id: number; name: string; description: string; price: number }[];
}
