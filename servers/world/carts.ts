import { dateTime } from './dates.ts';
import { cents } from './items.ts';
import type { Product } from './products.ts';
import type { Store } from './stores.ts';

/** One open cart of a person in a store. */
export interface Cart {
  id: number;
  /** Id of the user who fills it. */
  owner: number;
  /** For whom he buys, in digits: himself or a customer. */
  document: string;
  store: number;
  lines: CartLine[];
}

export interface CartLine {
  id: number;
  product: number;
  /** Portions of what is sold by weight. */
  quantity: number;
}

/** A cart as the servers send it, worked out from today's prices. */
export function cartRecord(cart: Cart, store: Store, productOf: (id: number) => Product) {
  const items = cart.lines.map(({ id, product: productId, quantity }) => {
    const product = productOf(productId);
    const { sku, barcode, sale_price } = product;
    return {
      id,
      sku,
      barcode,
      quantity,
      price: sale_price,
      total_price: cents(quantity * sale_price),
      st_value: 0,
      icms_value: 0,
      total_discount: 0,
      additionals: [],
      bonus: null,
      campaign_data: null,
      campaign: null,
      campaigns: [],
      segmented_campaign: null,
      is_segmented_campaign: false,
      is_take_more_pay_less: false,
      validation: null,
      reference: null,
      delivery_type: null,
      product: { ...product, quantity },
    };
  });
  return {
    id: cart.id,
    market_id: store.id,
    market_name: store.company_name,
    market: { id: store.id, delivery_estimated_time: store.delivery_estimated_time },
    distribution_center: null,
    items,
    total_price: cents(items.reduce((sum, { total_price }) => sum + total_price, 0)),
    total_items_count: items.length,
    total_st: 0,
    total_icms: 0,
    total_additionals: 0,
    total_weight: 1,
    discounts: [],
    tax: store.service_fee,
    delivery_tax: null,
    limit_by_state: store.limit_by_state,
    delivery_deadlines: { delivery: store.information_delivery, pickup: store.information_pickup },
    products_lines_ids: [...new Set(items.map(({ product }) => product.main))],
    updated_at: dateTime(),
  };
}
