import { type Counted, minimumOf } from '../../products/quantity-rules';

interface Bounds {
  /** A pack has none. */
  product?: Counted;
  stock?: number | null;
  /** Of one order; 0 is none. */
  limit?: number | null;
}

/** What becomes of a wish, and which bounds it has met. */
interface QuantityChange {
  /** None when the wish is refused. */
  quantity?: number;
  belowMinimum?: true;
  atStock?: boolean;
  atLimit?: boolean;
}

/** A product sold in multiples refuses what is too much, as a cut would break a package. Others are cut. */
export function quantityChange(wanted: number, now: number, bounds: Bounds): QuantityChange {
  const { product } = bounds;
  const stock = bounds.stock ?? Infinity;
  const limit = Number(bounds.limit) || Infinity;
  if (wanted < 1) return {};
  if (product && wanted < minimumOf(product) && wanted <= now) return { belowMinimum: true };
  // Not even the fewest are to be had.
  if (product && stock < minimumOf(product)) return { atStock: true };
  if (product?.sale_in_multiple && wanted > stock) return { atStock: true };
  if (product?.sale_in_multiple && wanted > limit) return { atLimit: true };
  const inStock = Math.min(wanted, stock);
  return {
    quantity: Math.max(0, Math.floor(Math.min(inStock, limit))),
    atStock: wanted >= stock,
    atLimit: inStock >= limit,
  };
}
