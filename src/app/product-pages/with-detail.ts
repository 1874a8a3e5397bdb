import type { Product } from '../products/product.model';

/** The detail knows neither the list's seal nor the prices that the list has worked out for the buyer. */
export function withDetail(listed: Product, detail: Product): Product {
  const { id, seal_value, seal_color, price, low_price, is_low_price, old_price, validation } = listed;
  const personal = [listed.is_vendaro_campaign, listed.is_segmented_campaign].some(Boolean);
  return {
    ...listed,
    ...detail,
    ...{ id, seal_value, seal_color },
    ...(personal && { price, low_price, is_low_price, old_price, validation }),
  };
}
