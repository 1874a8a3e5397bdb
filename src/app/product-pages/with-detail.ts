import type { Product } from '../products/product.model';

/** The detail knows neither the list's seal nor the prices that the list has worked out for the buyer. */
export function withDetail(listed: Product, detail: Product): Product {
  const { id, seal_value, seal_color } = listed;
  const product = { ...listed, ...detail, id, seal_value, seal_color };
  const hasOwnPrice = !!listed.is_vendaro_campaign || !!listed.is_segmented_campaign;
  if (!hasOwnPrice) return product;
  const { price, low_price, is_low_price, old_price, validation } = listed;
  return { ...product, price, low_price, is_low_price, old_price, validation };
}
