import { NumberToBRLPipe } from './number-to-brl.pipe';

it.each([
  { amount: 1234.5, shown: '1.234,50' },
  { amount: 1000000, shown: '1.000.000,00' },
  { amount: -1234.5, shown: '-1.234,50' },
  { amount: 999.999, shown: '1.000,00' },
  // The stored double decides: half a cent goes away from zero, and 1.005 is stored just below its half.
  { amount: 0.125, shown: '0,13' },
  { amount: -0.125, shown: '-0,13' },
  { amount: 1.005, shown: '1,00' },
  { amount: '1500.5', shown: '1.500,50' },
  { amount: ' 12,5', shown: '12,00' },
  { amount: 'grátis', shown: 'NaN' },
  { amount: undefined, shown: '0,00' },
  { amount: null, shown: null },
])('writes $amount as $shown', ({ amount, shown }) => {
  expect(new NumberToBRLPipe().transform(amount)).toBe(shown);
});
