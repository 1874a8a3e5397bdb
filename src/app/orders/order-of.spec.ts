/*
 * Feeds hand-made server answers to `orderOf`, `ordersOf` and `pixChargeOf` and checks the records
 * that come out. The answers are odd on purpose: numbers as texts, objects where a text belongs,
 * nulls within lists. Each test states which of these are mended, which are dropped and which make
 * the reading fail.
 */
import { orderOf, ordersOf, pixChargeOf } from './order-of';
import { statusIdOf } from './order-rules';

const market = { id: 101 };

it('reads amounts that come as texts, and invents no payment', () => {
  // The null must vanish: `toMatchObject` also compares the length of arrays, and only one item is
  // expected.
  const items = [null, { name: 'Arroz', quantity: 2, price: '4.50', total_price: '9.00' }];
  expect(
    orderOf({ id: 1, market, delivery_tax: '0.00', total_price: '9.00', history: null, items }),
  ).toMatchObject({
    delivery_tax: 0,
    total_price: 9,
    payed_amount: null,
    history: [],
    items: [{ price: 4.5, total_price: 9 }],
  });
});

it('shows no record where a text belongs', () => {
  const odd = { odd: 1 };
  const order = {
    id: 1,
    market: { id: 101, company_name: odd },
    shipping_address: { street: odd, number: 20 },
    history: [{ status: '3', status_display: odd }],
    payments: [{ provider: 'pix', data: 'none' }],
    product_images: [odd, 'rice.png'],
  };
  expect(orderOf(order)).toMatchObject({
    market: { id: 101, company_name: null },
    shipping_address: { street: null, number: '20' },
    history: [{ status: 3, status_display: null }],
    payments: [{ provider: 'pix', data: null }],
    product_images: ['rice.png'],
  });
});

it.each([
  { sent: '22', id: 22 },
  { sent: 22, id: 22 },
  { sent: { id: '6', name: 'Entregue' }, id: 6 },
  { sent: 'pago', id: undefined },
  { sent: undefined, id: undefined },
])('an order with the status $sent has the number $id', ({ sent, id }) => {
  // Goes through both steps: `orderOf` settles the status, and `statusIdOf` takes the number from
  // a plain status or from a record alike.
  expect(statusIdOf(orderOf({ id: 1, market, status: sent }))).toBe(id);
});

it('reads 0 and "0" as no', () => {
  const items = [{ name: 'Arroz', quantity: 1, is_bulk: 0, has_ocurrence: '0' }];
  expect(orderOf({ id: 1, market, reviewed: '0', is_c2c_order: 0, items })).toMatchObject({
    reviewed: false,
    is_c2c_order: false,
    items: [{ is_bulk: false, has_ocurrence: false }],
  });
});

it('lists each order of which the server names the number, whatever it says of the store', () => {
  // Two of the four rows go: the null and the one without an `id`. A null store costs no row.
  const rows = [null, { id: 1, market: null }, { id: 2, market: { company_name: 'Centro' } }, { market }];
  expect(ordersOf(rows).map(({ id, market: { company_name } }) => [id, company_name])).toEqual([
    [1, undefined],
    [2, 'Centro'],
  ]);
});

it('waits for a Pix code, but takes none without an amount', () => {
  for (const none of [null, {}, { pix_qrcode: null, amount: 20, status: 6 }]) {
    expect(pixChargeOf(none)).toBeNull();
  }
  // With a code but no amount it throws instead of giving null, so that this can't pass for a code
  // still on its way.
  expect(() => pixChargeOf({ pix_qrcode: '000201', status: 6 })).toThrow();
});
