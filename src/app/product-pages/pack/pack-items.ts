/*
 * Lists a pack's items in order, and works out how many whole packs can be had from the scarcest
 * of them.
 */
import type { Pack } from '../../products/product.model';
import { capQuantity } from '../../products/quantity-rules';
import { innerRecordsOf } from '../../shell/core/records-of';

export type PackItem = Pack['items'][number];

/** In the pack's own order. */
export function packItems(pack: Pack): PackItem[] {
  return innerRecordsOf<PackItem>(pack.items, ({ product }) => !!product?.id).sort(
    (a, b) => a.order - b.order,
  );
}

export function packsInStock(items: PackItem[]): number {
  const packs = items.map(
    ({ product, quantity }) => capQuantity(product, Infinity).quantity / (quantity || 1),
  );
  // Math.min() of nothing is Infinity, so an empty list sets no bound.
  return Math.floor(Math.min(...packs));
}
