import type { Product } from '../products/product.model';

/** Products that cost less when enough of them are bought together. Amounts may come as text. */
export interface DiscountList {
  id: number;
  name: string;
  image: string;
  count_product_in_market: number;
  conventional_price: number | string;
  low_price: number | string;
  /** Ready to be shown, for a customer who pays ICMS. */
  conventional_price_icms: string | null;
  low_price_icms: string | null;
  discount_percent: number;
  /** Its last day. */
  end_date: string;
  /** Different products. */
  min_items_quantity: number | null;
  /** At conventional prices. */
  min_value: number | string | null;
}

/** Steps that count in order: each raises the discount on all that is bought. */
export interface ProgressiveCombo {
  id: number;
  name: string;
  banner_mobile: string;
  max_discount: number;
  campaign_type: string;
  /** Per cent, by step. Like the steps, only in the answer for one combo. */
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
  /** Different products, whatever their quantities. */
  min_quantity: number;
  products: Product[];
}
