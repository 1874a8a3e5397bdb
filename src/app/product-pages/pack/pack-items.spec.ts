/*
 * Checks the count of whole packs against stock and purchase limits: 9 in stock at 2 a pack gives
 * 4.5, a limit of 3 gives 1.5, both rounded down.
 */
import { type PackItem, packsInStock } from './pack-items';

const item = (quantity: number, product: object) => ({ order: 1, quantity, product }) as PackItem;

it.each([
  { items: [item(2, { amount_in_stock: 9 }), item(1, { amount_in_stock: 5 })], packs: 4 },
  { items: [item(2, { amount_in_stock: 9, order_purchase_limit: 3 })], packs: 1 },
  { items: [item(2, { amount_in_stock: 1 }), item(1, { amount_in_stock: 5 })], packs: 0 },
  { items: [item(1, {})], packs: Infinity },
])('a store has goods for $packs packs', ({ items, packs }) => {
  expect(packsInStock(items)).toBe(packs);
});
