/*
 * Builds the data of shopping events from a product. The event's value is the offer price of one
 * unit, whatever the quantity, while the item inside carries the regular price.
 */
import { offerPrice } from './current-price';
import type { Product } from './product.model';

/** What the shopping events tell about one product; "add_to_cart" tells the quantity too. */
export function productEvent(product: Product, quantity?: number): Record<string, unknown> {
  return { currency: 'BRL', items: [eventItem(product, quantity)], value: offerPrice(product) };
}

/**
 * Without a quantity the key is left out altogether, not set to undefined; a quantity of 0 is
 * still told.
 */
export function eventItem(product: Product, quantity?: number): Record<string, unknown> {
  return {
    item_id: product.id,
    item_name: product.name,
    discount: product.low_price,
    affiliation: product.market_name,
    item_brand: product.brand,
    item_category: product.category,
    promotion_name: '',
    promotion_id: '',
    price: product.price,
    currency: 'BRL',
    ...(quantity === undefined ? {} : { quantity }),
  };
}
