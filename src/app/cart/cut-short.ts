import { capQuantity } from '../products/quantity-rules';
import type { Cart, CartProductEntry } from './cart.model';

/** Why the carts hold less than was to be added; undefined where nothing is missing. */
export function cutShort(
  added: Pick<CartProductEntry, 'id' | 'quantity'>[],
  before: Cart[],
  after: Cart[],
): 'stock' | 'limit' | undefined {
  for (const id of new Set(added.map((entry) => String(entry.id)))) {
    const entries = added.filter((entry) => String(entry.id) === id);
    const wanted = unitsOf(linesOf(before, id)) + unitsOf(entries);
    const held = linesOf(after, id);
    if (held.length > 0 && unitsOf(held) < wanted) return capQuantity(held[0].product, wanted).by ?? 'stock';
  }
  return undefined;
}

function linesOf(carts: Cart[], id: string) {
  return carts.flatMap(({ items }) => items).filter(({ product }) => String(product.id) === id);
}

function unitsOf(lines: { quantity: number }[]): number {
  return lines.reduce((units, { quantity }) => units + quantity, 0);
}
