/*
 * Checks how typed text becomes an amount whose last two digits are cents.
 */
import { formatCurrency } from './format-currency';

it.each([
  ['', ','],
  ['1', ',1'],
  [',123', '1,23'],
  ['150,000', '1.500,00'],
  ['R$ 123456789', '1.234.567,89'],
])('"%s" becomes "%s"', (typed, shown) => {
  expect(formatCurrency(typed)).toBe(shown);
});
