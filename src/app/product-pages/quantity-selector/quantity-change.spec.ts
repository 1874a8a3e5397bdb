/*
 * Checks quantityChange as a pure function: each row gives the current quantity, the wish and the
 * bounds, and the answer that must come back. The rows cover wishes that pass, that are cut to a
 * bound, and that are refused because of a bound, a multiple or a minimum.
 */
import type { Counted } from '../../products/quantity-rules';
import { quantityChange } from './quantity-change';

const sixes = { sale_in_multiple: true, multiple: 6 } as Counted;
const fromThree = { is_mva: true, mva: 3 } as Counted;
const free = { atStock: false, atLimit: false };

it.each([
  { now: 1, wanted: 0, bounds: {}, then: {} },
  { now: 9, wanted: 10, bounds: { stock: 10 }, then: { ...free, quantity: 10, atStock: true } },
  { now: 1, wanted: 3, bounds: { stock: 2.5 }, then: { ...free, quantity: 2, atStock: true } },
  { now: 1, wanted: 7, bounds: { stock: null, limit: 3 }, then: { ...free, quantity: 3, atLimit: true } },
  { now: 1, wanted: 7, bounds: { limit: null }, then: { ...free, quantity: 7 } },
  { now: 6, wanted: 12, bounds: { product: sixes, stock: 10 }, then: { atStock: true } },
  { now: 6, wanted: 12, bounds: { product: sixes, limit: 10 }, then: { atLimit: true } },
  { now: 3, wanted: 2, bounds: { product: fromThree }, then: { belowMinimum: true } },
  { now: 0, wanted: 1, bounds: { product: fromThree, stock: 2 }, then: { atStock: true } },
  { now: 0, wanted: 1, bounds: { product: fromThree, limit: 0 }, then: { atStock: true } },
  // A line that lies below the minimum must be able to climb to it.
  { now: 1, wanted: 2, bounds: { product: fromThree }, then: { ...free, quantity: 2 } },
])('from $now to $wanted within $bounds', ({ now, wanted, bounds, then }) => {
  // toEqual fails on any further key that holds a value, so a row without a quantity also proves
  // that the wish was refused and not cut.
  expect(quantityChange(wanted, now, bounds)).toEqual(then);
});
