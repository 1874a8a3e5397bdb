/*
 * Pins down the rules of a sale on credit and the postal code's mask, case by case.
 */
import type { CreditLimit } from '../../account/user.model';
import { cepMask, coversTotal, isInGoodStanding } from './sale-rules';

// 0.1 + 0.7 gives 0.7999999999999999, so without rounding it would fall short of 0.8.
it.each([
  { free: 0.1 + 0.7, total: 0.8, covered: true },
  { free: '150.50', total: 150.5, covered: true },
  { free: 150.5, total: 150.51, covered: false },
  { free: null, total: 0.01, covered: false },
])('a free credit of $free covers $total: $covered', ({ free, total, covered }) => {
  expect(coversTotal({ tolerance_limit: free as number }, total)).toBe(covered);
});

it.each([
  [{}, true],
  [{ is_active: false }, false],
  [{ balance: -0.01 }, false],
  [{ description: 'Cliente sem limite!' }, false],
])('an account with %o is in good standing: %s', (differs, good) => {
  const credit = { is_active: true, balance: 0, description: '', ...differs };
  expect(isInGoodStanding(credit as CreditLimit)).toBe(good);
});

// A hyphen needs at least seven digits, and the ninth digit of the last case is cut off.
it.each([
  ['650001', '650001'],
  ['6500010', '65000-10'],
  ['65.000-1019', '65000-101'],
])('the postal code %s is written as %s', (text, written) => {
  expect(cepMask(text)).toBe(written);
});
