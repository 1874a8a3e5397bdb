import { capQuantity } from '../products/quantity-rules';
import type { Cart, CartItem, CartProductEntry } from './cart.model';

type Added = Pick<CartProductEntry, 'id' | 'quantity'>;

/** What has come of one product of an add. */
export interface Arrival {
  /** Units that were added, and that the carts lack. Below 0 they hold more, as of another phone. */
  missing: number;
  /** Why the server has added less. */
  cutBy?: 'stock' | 'limit';
  /** Of the product, where the carts have one. */
  line?: CartItem;
}

/**
 * What became of an add, by the carts before and after it. Units of a line that is gone don't count as former ones:
 * another phone may have emptied or ordered its cart.
 */
export function arrivalsOf(added: Added[], before: Cart[], after: Cart[]): Arrival[] {
  const former = new Map(before.flatMap(({ items }) => items).map(({ id, quantity }) => [id, quantity]));
  const ids = new Set(added.map(({ id }) => String(id)));
  return [...ids].map((wanted) => {
    const entries = added.filter(({ id }) => String(id) === wanted);
    const lines = after.flatMap(({ items }) => items).filter(({ product }) => String(product.id) === wanted);
    const units = unitsOf(lines);
    const formerUnits = lines.reduce((total, { id }) => total + (former.get(id) ?? 0), 0);
    const missing = formerUnits + unitsOf(entries) - units;
    const [line] = lines;
    if (!line || missing <= 0) return { missing, line };
    const most = capQuantity(line.product, units + missing);
    return { missing, line, cutBy: units >= most.quantity ? most.by : undefined };
  });
}

/** The server has all of an add, or as much as it sells. */
export function hasAll(arrivals: Arrival[]): boolean {
  return arrivals.every(({ missing, cutBy }) => missing <= 0 || !!cutBy);
}

function unitsOf(parts: { quantity: number }[]): number {
  return parts.reduce((total, { quantity }) => total + quantity, 0);
}
