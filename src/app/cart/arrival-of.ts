import { capQuantity } from '../products/quantity-rules';
import type { Cart, CartItem, CartProductEntry } from './cart.model';

type Added = Pick<CartProductEntry, 'id' | 'quantity'>;

/** One product of an add: the units that were asked for, and those that the carts hold more than before. */
interface Arrival {
  added: number;
  arrived: number;
  /** Why the server has added less. */
  cutBy?: 'stock' | 'limit';
  /** Of the product, where the carts have one. */
  line?: CartItem;
}

/** What became of an add, by the carts before and after it. */
export function arrivalsOf(added: Added[], before: Cart[], after: Cart[]): Arrival[] {
  const former = new Map(before.flatMap(({ items }) => items).map(({ id, quantity }) => [id, quantity]));
  const ids = new Set(added.map(({ id }) => String(id)));
  return [...ids].map((wanted) => {
    const entries = added.filter(({ id }) => String(id) === wanted);
    const lines = after.flatMap(({ items }) => items).filter(({ product }) => String(product.id) === wanted);
    const [line] = lines;
    const held = sum(lines.map(({ quantity }) => quantity));
    const asked = sum(entries.map(({ quantity }) => quantity));
    // A former line that is gone doesn't count: another phone may have emptied or ordered its cart.
    const arrived = held - sum(lines.map(({ id }) => former.get(id) ?? 0));
    const most = arrived < asked && line ? capQuantity(line.product, held + asked - arrived) : undefined;
    return { added: asked, arrived, line, cutBy: most && held >= most.quantity ? most.by : undefined };
  });
}

/** The server has all of an add, or as much as it sells. Where nothing has arrived, nobody knows that it was there. */
export function hasAll(arrivals: Arrival[]): boolean {
  return (
    arrivals.some(({ arrived }) => arrived > 0) &&
    arrivals.every(({ added, arrived, cutBy }) => arrived >= added || !!cutBy)
  );
}

function sum(units: number[]): number {
  return units.reduce((total, some) => total + some, 0);
}
