import type { Product } from './product.model';

/** The offer's price whenever there is one, whether or not the product is marked as an offer. */
export function offerPrice(product: Pick<Product, 'price' | 'low_price'>): number {
  return (product.low_price ?? 0) || product.price;
}
