import type { Cart } from './cart.model';

/** Carts that were read again. An unchanged line keeps its former record, so that it isn't drawn anew. */
export function withKnownLines(carts: Cart[], before: Cart[]): Cart[] {
  const known = new Map(before.flatMap(({ items }) => items).map((line) => [JSON.stringify(line), line]));
  return carts.map((cart) => ({
    ...cart,
    items: cart.items.map((line) => known.get(JSON.stringify(line)) ?? line),
  }));
}
