import { creditUsage } from './credit-usage';

it.each([
  { used_limit: 500, credit_limit: 1000, width: 50, color: 'green' },
  { used_limit: 750, credit_limit: 1000, width: 75, color: 'amber' },
  { used_limit: 1200, credit_limit: 1000, width: 100, color: 'red' },
  { used_limit: 0, credit_limit: 0, width: 100, color: 'red' },
  { used_limit: -10, credit_limit: 1000, width: 100, color: 'green' },
])('$used_limit of $credit_limit fills $width % in $color', ({ width, color, ...credit }) => {
  expect(creditUsage(credit)).toEqual({ width, color });
});
