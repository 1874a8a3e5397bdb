/*
 * Checks the totals, goals and percentages of a selection against different minimums, and the
 * conversion of a raw list into numbers at the buyer's prices.
 */
import type { DiscountListDetail } from '../../discount.model';
import { listTotals, pricedList } from './list-rules';

const active = 'Lista com desconto ativo';

it.each([
  {
    count: 3,
    value: null,
    chosen: 2,
    qualifies: false,
    goals: [['Falta 1 produto para ativar o desconto', 67]],
  },
  {
    count: 3,
    value: null,
    chosen: 1,
    qualifies: false,
    goals: [['Faltam 2 produtos para ativar o desconto', 33]],
  },
  {
    count: null,
    value: 101.5,
    chosen: 2,
    qualifies: false,
    goals: [['Falta R$ 1,50 em produtos para ativar o desconto', 99]],
  },
  // The sum at the list's prices is only 80.
  { count: null, value: 100, chosen: 2, qualifies: true, goals: [[active, 100]] },
  {
    count: 2,
    value: 200,
    chosen: 2,
    qualifies: true,
    goals: [
      [active, 100],
      ['Faltam R$ 100,00 em produtos para ativar o desconto', 50],
    ],
  },
  { count: null, value: null, chosen: 1, qualifies: true, goals: [] },
  { count: null, value: null, chosen: 0, qualifies: false, goals: [] },
])(
  '$chosen products of 50 reais, from $count products or $value reais',
  ({ count, value, chosen, qualifies, goals }) => {
    // Each product counts 2 × 25 = 50 reais at the normal price and 2 × 20 = 40 at the list's
    // price. Two of them make 100, so a minimum of 101.50 lacks 1.50, and 98.5 percent rounds to
    // 99.
    const products = Array.from({ length: chosen }, () => ({ price: 25, value: 20, quantity: 2 }));
    const totals = listTotals({ min_items_quantity: count, min_value: value }, products);
    expect(totals.goals.map(({ title, percent }) => [title.join(' ').trim(), percent])).toEqual(goals);
    // For two products, 100 less 80 is 20 percent of 100. An empty selection must give 0 rather
    // than NaN.
    expect(totals).toMatchObject({ qualifies, discountPercent: chosen ? 20 : 0 });
  },
);

it('reads amounts that come as text, adds the ICMS, and leaves out a product without a price', () => {
  const product = { objectID: '1', price: '10.00', value: '8.00', icms: 18 };
  const detail = {
    min_value: '200.00',
    products: [product, { ...product, is_low_price: true, low_price: '7.00' }, { ...product, value: null }],
  } as unknown as DiscountListDetail;

  // With 18 percent ICMS, 10.00 becomes 11.80 and 8.00 becomes 9.44. The low price of 7.00
  // replaces both amounts of the second product, hence 8.26 twice. The third product drops out for
  // its missing value.
  expect(pricedList(detail, { paysIcms: true, market: null })).toMatchObject({
    min_items_quantity: null,
    min_value: 200,
    products: [
      { price: 11.8, value: 9.44, min_quantity: 1 },
      { price: 8.26, value: 8.26 },
    ],
  });
});
