import type { Product } from './product.model';

/** The unit in which a product's minimum quantity is told. */
export function getTypeUnitsProduct(product: Pick<Product, 'bulk'>): string {
  return product.bulk ? 'kg(s)' : 'unidade(s)';
}
