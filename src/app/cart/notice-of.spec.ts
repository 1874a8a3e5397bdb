/*
 * Checks how `noticeOf` words the amount that a cart already holds: by units, or by weight for
 * bulk goods.
 */
import type { Cart } from './cart.model';
import { cartLine } from './change-subject';
import { noticeOf } from './notice-of';
import type { QueuedChange } from './queued-change';

it.each([
  { quantity: 1, text: '1 unidade' },
  { quantity: 2, text: '2 unidades' },
  { quantity: 3, bulk: true, text: '1.50kg' },
  { quantity: 3, bulk: true, isExternalSale: true, text: '3kg' },
])('tells as the cart does that it holds $text', ({ quantity, bulk, isExternalSale, text }) => {
  // Portions of 500 make 3 × 500 = 1500, shown as 1.50kg. In an external sale the quantity itself
  // counts as kilograms.
  const carts = [{ items: [{ id: 5, quantity, product: { bulk, bulk_portion: 500 } }] }] as Cart[];
  const buyer = { market: { is_external_sale: isExternalSale } };
  // The screen showed 0, so any held unit is more than expected and brings the notice. As 0 isn't
  // nullish, `seen` can be left out.
  const change = { buyer, about: cartLine({ id: 5 }), quantity: 0 } as QueuedChange;
  expect(noticeOf(change, { before: carts, added: [] }, carts)).toBe(
    `Seu carrinho já tem ${text} deste produto.`,
  );
});
