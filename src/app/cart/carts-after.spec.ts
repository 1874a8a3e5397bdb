import type { Cart } from './cart.model';
import { cartsAfter, itemCount } from './carts-after';

const first = { id: 1, total_items_count: 2, total_price: 20 } as Cart;
const second = { id: 2, total_items_count: 0, total_items: 3, total_price: 5 } as Cart;

it.each([
  { message: [second], items: 3, why: "a store's carts replace the list" },
  { message: second, items: 5, why: 'a new cart joins' },
  { message: { cart_id: 1, total_items: 4, total_price: 44 }, items: 4, why: 'totals of a known cart' },
  { message: { cart_id: 9, total_items: 4, total_price: 44 }, items: 2, why: 'totals of an unknown cart' },
  { message: { cart_id: 1, total_items: 0, total_price: 0 }, items: 0, why: 'an emptied cart leaves' },
  { message: '' as const, items: 0, why: 'a cart was deleted' },
  { message: null, items: 0, why: 'the store has no carts' },
])('counts $items items: $why', ({ message, items }) => {
  expect(itemCount(cartsAfter([first], message))).toBe(items);
});
