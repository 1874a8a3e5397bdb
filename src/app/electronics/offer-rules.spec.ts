/*
 * Tests two rules on offers: when a cart line can be ordered, and when an address counts as out of
 * range.
 */
import type { Address } from '../location/location.model';
import type { ItemDelivery } from './electronics.model';
import { isOutOfRange, isSettled } from './offer-rules';

/**
 * Delivery and the store offer the product under different ids, which is how a line's id shows
 * whose offer it holds.
 */
const offers = {
  delivery: { delivery_data: { content: { delivery_tax: 9, items: [{ id: 401135 }] } } },
  pickup: { options: [{ market: { id: 402 }, items: [{ id: 402135 }] }] },
};

// In the third case no store's first item is 401135, so the pick-up isn't settled although pick-up
// is offered.
it.each([
  { delivery_type: 'delivery', product: 401135, settled: true },
  { delivery_type: 'pickup', product: 402135, settled: true },
  // The line's store doesn't serve the address that was chosen since.
  { delivery_type: 'pickup', product: 401135, settled: false },
  { delivery_type: null, product: 401135, settled: false },
])('a line of $product by $delivery_type can be ordered: $settled', ({ delivery_type, product, settled }) => {
  expect(isSettled({ ...offers, delivery_type, product: { id: product } } as ItemDelivery)).toBe(settled);
});

// Both addresses are refused by the server; only the one with coordinates counts as out of range.
it.each([
  { where: 'far away', coordinates: [-5.1, -42.8], out: true },
  { where: 'not on the map yet', coordinates: null, out: false },
])('an address $where that a store refuses is out of its range: $out', ({ coordinates, out }) => {
  expect(isOutOfRange({ coordinates, within_range: { allowed: false } } as Address)).toBe(out);
});
