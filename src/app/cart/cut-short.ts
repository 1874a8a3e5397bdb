import { capQuantity } from '../products/quantity-rules';
import type { Cart, CartProductEntry } from './cart.model';

/** Why the server has put less into the carts than it was asked to add, if it has. */
export function cutShort(
  added: Pick<CartProductEntry, 'id' | 'quantity'>[],
  before: Cart[],
  after: Cart[],
): 'stock' | 'limit' | undefined {
  for (const id of new Set(added.map((entry) => String(entry.id)))) {
    const held = linesOf(after, id);
    const asked = unitsOf(linesOf(before, id)) + unitsOf(added.filter((entry) => String(entry.id) === id));
    if (held.length > 0 && unitsOf(held) < asked) return capQuantity(held[0].product, asked).by ?? 'stock';
  }
  return undefined;
}

function linesOf(carts: Cart[], id: string) {
  return carts.flatMap(({ items }) => items).filter(({ product }) => String(product.id) === id);
}

function unitsOf(lines: { quantity: number }[]): number {
  return lines.reduce((units, { quantity }) => units + quantity, 0);
}
