/*
 * Checks a line's untaxed total and its price text on the same fixtures, inside and outside an
 * external sale.
 */
import type { CartItem } from '../cart.model';
import { lineAmount, priceText } from './line-amounts';

/**
 * ICMS counts per unit, ST once per line: 35.4 − 3 × 1.8 = 30, and 33.75 − 3.75 = 30.
 */
const icms = { total_price: 35.4, icms_value: 1.8, product: { icms: 18 } };
const st = { total_price: 33.75, st_value: 3.75, product: { internal_st: 12.5 } };
const weighed = { total_price: 10.47, product: { bulk: true, bulk_portion: 500 } };

it.each([
  [icms, false, 35.4, 'R$ 11,80/und |'],
  [icms, true, 30, 'R$ 10,00/und | Valor ICMS: 18%'],
  [st, false, 30, 'R$ 10,00/und | Valor ST: 12.5%'],
  [weighed, false, 10.47, 'R$ 3,49/500g'],
])('three units of %j, external sale %s', (fields, isExternalSale, amount, text) => {
  const line = { quantity: 3, st_value: 0, icms_value: 0, ...fields } as CartItem;
  expect([lineAmount(line, isExternalSale), priceText(line, isExternalSale)]).toEqual([amount, text]);
});
