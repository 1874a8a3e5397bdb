/*
 * Checks totals of amounts given as numbers or text, with missing ones counted as nothing.
 */
import { totalPaid } from './total-paid';

it.each([
  [100, 5, 10, 115],
  ['100.10', '0.20', null, 100.3],
  [undefined, 0, 7.9, 7.9],
])('%s + %s + %s is %s', (total_recurrence_price, origin_service_tax, origin_delivery_tax, paid) => {
  expect(totalPaid({ total_recurrence_price, origin_service_tax, origin_delivery_tax })).toBe(paid);
});
