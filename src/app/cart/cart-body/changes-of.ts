import type { Cart, CartCheck } from '../cart.model';

/** What a check of prices and stock has made of a cart, where its answer doesn't tell. */
export function changesOf(before: Cart, after?: Cart): CartCheck | undefined {
  // A line that the app can't read isn't gone.
  if (!after || after.items.length !== after.total_items_count) return undefined;
  const now = new Map(after.items.map((line) => [line.id, line]));
  const removed_items = before.items.filter(({ id }) => !now.has(id));
  const updated_items = before.items.flatMap(({ id, quantity, price }) => {
    const line = now.get(id);
    return line && (line.quantity !== quantity || line.price !== price) ? [{ item: { id } }] : [];
  });
  const updated = removed_items.length + updated_items.length > 0;
  return { updated, cart: after, updated_items, removed_items };
}
