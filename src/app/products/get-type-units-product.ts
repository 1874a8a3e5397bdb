import type { Product } from './product.model';

/** In what a product's minimum quantity counts. */
export function getTypeUnitsProduct(product: Pick<Product, 'bulk'>): string {
  return product.bulk ? 'kg(s)' : 'unidade(s)';
}
