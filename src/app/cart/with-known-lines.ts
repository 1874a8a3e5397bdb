import type { Cart } from './cart.model';

/** Carts that were read again, with the very records of before where a line is unchanged: those aren't redrawn. */
export function withKnownLines(carts: Cart[], before: Cart[]): Cart[] {
  const known = new Map(before.flatMap(({ items }) => items).map((line) => [JSON.stringify(line), line]));
  return carts.map((cart) => ({
    ...cart,
    items: cart.items.map((line) => known.get(JSON.stringify(line)) ?? line),
  }));
}
