/*
 * Shows that a comma makes the dots thousands separators, and that unreadable text gives
 * undefined.
 */
import { priceBound } from './price-bound';

it.each([
  ['10,50', 10.5],
  ['10.50', 10.5],
  [' 1.000,50 ', 1000.5],
  ['0', 0],
  ['', undefined],
  [',', undefined],
  ['1,2,3', undefined],
  ['dez', undefined],
])('"%s" is the bound %s', (typed, bound) => {
  expect(priceBound(typed)).toBe(bound);
});
