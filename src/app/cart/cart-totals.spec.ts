import { barTotal, cartsAfter, itemCount } from './cart-totals';
import type { Cart } from './cart.model';

const plain = { total_st: 0, total_additionals: 0, discounts: [] as Cart['discounts'] };
const first = { ...plain, id: 1, total_items_count: 2, total_price: 20 } as Cart;
const second = { ...plain, id: 2, total_items_count: 0, total_items: 3, total_price: 5 } as Cart;

it.each([
  { totals: { cart_id: 1, total_items: 4, total_price: 44 }, items: 7, why: 'totals of a known cart' },
  { totals: { cart_id: 9, total_items: 4, total_price: 44 }, items: 5, why: 'totals of an unknown cart' },
  { totals: { cart_id: 1, total_items: 0, total_price: 0 }, items: 3, why: 'an emptied cart leaves' },
])('counts $items items: $why', ({ totals, items }) => {
  expect(itemCount(cartsAfter([first, second], totals))).toBe(items);
});

it('shows in the bar the services and discounts of all carts, and no ST', () => {
  const discounts = [0.1, 0.2].map((discount) => ({ discount, campaign_type: 'LOYALTY' }));
  expect(barTotal([{ ...first, total_st: 2.5, total_additionals: 6.5, discounts }, second])).toBe(28.7);
});
