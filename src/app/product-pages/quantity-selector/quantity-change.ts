import { type Bounds, capQuantity, type Counted, minimumOf } from '../../products/quantity-rules';

interface Counter extends Bounds {
  /** A pack has none. */
  product?: Counted;
}

/** What becomes of a wish. A bound that it wasn't measured against is undefined. */
interface QuantityChange {
  /** None when the wish is refused. */
  quantity?: number;
  belowMinimum?: true;
  atStock?: boolean;
  atLimit?: boolean;
}

/** A product sold in multiples refuses what is too much, as a cut would break a package. Others are cut. */
export function quantityChange(wanted: number, now: number, bounds: Counter): QuantityChange {
  const { product } = bounds;
  const stock = bounds.stock ?? Infinity;
  const limit = bounds.limit ?? Infinity;
  if (wanted < 1) return {};
  // Only a wish that doesn't raise the quantity is refused: on its way up it may still be below the minimum.
  if (product && wanted < minimumOf(product) && wanted <= now) return { belowMinimum: true };
  // Not even the minimum quantity can be bought.
  if (product && capQuantity(product, Infinity, bounds).quantity === 0) return { atStock: true };
  if (product?.sale_in_multiple && wanted > stock) return { atStock: true };
  if (product?.sale_in_multiple && wanted > limit) return { atLimit: true };
  const inStock = Math.min(wanted, stock);
  return {
    quantity: Math.max(0, Math.floor(Math.min(inStock, limit))),
    atStock: wanted >= stock,
    atLimit: inStock >= limit,
  };
}
