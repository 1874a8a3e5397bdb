import { type Counted, leastOf, stepOf } from '../../products/quantity-rules';

/** Whether the stepper's lower button removes the product instead of counting down. */
export function showsTrash(product: Counted, quantity: number): boolean {
  if (quantity - stepOf(product) < leastOf(product)) return true;
  return product.sale_in_multiple && (!product.is_mva || quantity === product.mva);
}
