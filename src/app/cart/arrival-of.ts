import type { Product } from '../products/product.model';
import { boundsOf, capQuantity } from '../products/quantity-rules';
import type { Cart, CartItem, CartProductEntry } from './cart.model';

type Added = Pick<CartProductEntry, 'id' | 'quantity'>;

/** A line that holds too much, with the quantity that it should hold. */
interface DoubledLine {
  cart: Cart;
  line: CartItem;
  quantity: number;
}

interface Arrival {
  /** The server has the add, whatever became of its answer. */
  isThere: boolean;
  /** Why the carts hold less than was to be added. */
  cutBy?: 'stock' | 'limit';
  /** Where a request that the connection has repeated added its units once more. */
  doubled: DoubledLine[];
}

/** One product of an add, in units. */
interface Count {
  product: Product;
  before: number;
  added: number;
  after: number;
  lines: (Omit<DoubledLine, 'quantity'> & { growth: number })[];
}

/**
 * What became of an add, by the carts before and after it. Only units are compared, since prices change by themselves.
 * Units of a line that is gone don't count as former ones: another phone may have emptied or ordered its cart.
 */
export function arrivalOf(added: Added[], before: Cart[], after: Cart[]): Arrival {
  const ids = [...new Set(added.map(({ id }) => String(id)))];
  const former = new Map(before.flatMap(({ items }) => items).map(({ id, quantity }) => [id, quantity]));
  const counts = ids.flatMap((id) => countOf(id, added, former, after));
  const cut = counts.find((count) => count.after < count.before + count.added);
  return {
    isThere: counts.some((count) => count.after > count.before),
    cutBy: cut && (capQuantity(cut.product, cut.before + cut.added).by ?? 'stock'),
    doubled: counts.flatMap(doubledLines),
  };
}

function countOf(id: string, added: Added[], former: Map<number, number>, after: Cart[]): Count[] {
  const lines = after.flatMap((cart) =>
    cart.items
      .filter(({ product }) => String(product.id) === id)
      .map((line) => ({ cart, line, growth: line.quantity - (former.get(line.id) ?? 0) })),
  );
  if (lines.length === 0) return [];
  const units = sum(lines.map(({ line }) => line.quantity));
  return [
    {
      product: lines[0].line.product,
      before: units - sum(lines.map(({ growth }) => growth)),
      added: sum(added.filter((entry) => String(entry.id) === id).map(({ quantity }) => quantity)),
      after: units,
      lines,
    },
  ];
}

function doubledLines({ product, before, added, after, lines }: Count): DoubledLine[] {
  const { stock, limit } = boundsOf(product);
  const twice = Math.min(before + 2 * added, stock ?? Infinity, limit ?? Infinity);
  // Any other surplus is somebody else's change.
  let surplus = after === twice ? after - before - added : 0;
  return lines.flatMap(({ cart, line, growth }) => {
    // At most half of what a line has grown by came with the repeated request.
    const tooMany = Math.min(surplus, Math.floor(growth / 2));
    if (tooMany <= 0) return [];
    surplus -= tooMany;
    return [{ cart, line, quantity: line.quantity - tooMany }];
  });
}

function sum(units: number[]): number {
  return units.reduce((total, some) => total + some, 0);
}
