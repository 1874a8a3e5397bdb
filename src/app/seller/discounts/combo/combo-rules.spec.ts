import type { ProgressiveCombo } from '../../discount.model';
import { stepsOf, sumTotal, verifyCombos, verifyComboWillBeIncomplete } from './combo-rules';

const family = (min_quantity: number, ids: string) => ({
  min_quantity,
  products: ids.split('').map((objectID) => ({ objectID, name: objectID, price: '10.00', icms: 18 })),
});
const combo = {
  steps_discount: [5, 10, 15],
  combo_items: [[family(2, 'abc')], [family(1, 'de'), family(1, 'fg')], [family(1, 'h')]].map(
    (product_families) => ({ product_families }),
  ),
} as unknown as ProgressiveCombo;
const steps = stepsOf(combo, { paysIcms: true, market: null });
const selectionOf = (ids: string) => ids.split('').map((id) => ({ id, price: 10, untaxed: 10, quantity: 5 }));

it('shows the prices of a customer who pays ICMS', () => {
  expect(steps[0].product_families[0].products[0].price).toBe(11.8);
});

it.each([
  { chosen: 'a', states: ['open', 'closed', 'closed'] }, // five units are one product
  { chosen: 'abd', states: ['complete', 'open', 'closed'] },
  { chosen: 'abh', states: ['complete', 'open', 'closed'] }, // nothing counts after a gap
  { chosen: 'abdfh', states: ['complete', 'complete', 'complete'] },
])('with $chosen the steps are $states', ({ chosen, states }) => {
  const evaluated = verifyCombos(steps, selectionOf(chosen));
  expect(
    evaluated.map(({ complete, active }) => (active ? 'open' : complete ? 'complete' : 'closed')),
  ).toEqual(states);
});

it.each([
  { chosen: 'df', asks: true },
  { chosen: 'def', asks: false },
  { chosen: 'd', asks: false },
])('a removal from $chosen asks: $asks', ({ chosen, asks }) => {
  expect(verifyComboWillBeIncomplete(steps[1], selectionOf(chosen))).toBe(asks);
});

it('takes whole cents off each line, as the cart does', () => {
  const selection = [27.9, 12.9, 12.9].map((price, id) => ({ id, price, untaxed: price, quantity: 1 }));
  // 15 % of the sum would leave 45,645.
  expect(sumTotal(selection, 15)).toEqual({ total: 53.7, total_with_discounts: 45.63 });
});
