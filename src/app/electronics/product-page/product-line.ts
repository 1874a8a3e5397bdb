import type { Cart, CartItem } from '../../cart/cart.model';
import type { Model } from '../../product-pages/parts/select-custom.component';
import type { Product } from '../../products/product.model';

/**
 * A line holds some store's offer, which has an id of its own, as have its models: only their names lead from a
 * product to its line. Among several, the page stays with the one that it has swapped.
 */
export function productLine(
  { items }: Pick<Cart, 'items'>,
  product: Pick<Product, 'id' | 'name'>,
  { model, swappedId }: { model?: Model; swappedId?: number } = {},
): CartItem | undefined {
  const hasId = (line: CartItem) => String(line.product.id) === String(product.id);
  const lines = items
    .filter((line) => hasId(line) || line.product.name === product.name)
    .filter(({ reference }) => !model || reference?.reference_description === model.reference_description);
  return lines.find(({ id }) => id === swappedId) ?? lines.find(hasId) ?? lines.at(0);
}
