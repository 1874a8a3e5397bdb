/*
 * Merges an offer into its product, so that later fields win: the offer's price becomes
 * `low_price`, the product's own price moves to `old_price`, and `price` is worked out by
 * `basePrice` from the untouched product.
 */
import { basePrice } from '../../products/current-price';
import type { LoyaltyOffer } from '../../products/loyalty-offer.model';
import type { Product } from '../../products/product.model';

/** A loyalty offer as a card shows it and the cart takes it. */
export function loyaltyProduct({ product, data, validation }: LoyaltyOffer): Product {
  const { seal_color, seal_value, portion_price, on_max_quantity, on_min_quantity } = data;
  // Only these five terms lie beside the product's own fields; the offer's complete data stays
  // under `vendaro_campaign`.
  const terms = { seal_color, seal_value, portion_price, on_max_quantity, on_min_quantity };
  return {
    ...product,
    ...terms,
    vendaro_campaign: { ...data },
    is_vendaro_campaign: true,
    validation,
    low_price: data.price,
    is_low_price: true,
    old_price: product.price,
    price: basePrice(product),
  };
}
