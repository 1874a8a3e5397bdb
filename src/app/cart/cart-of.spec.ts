/*
 * Feeds malformed or incomplete server answers to the readers of carts, removed items and totals.
 * Unreadable optional fields are expected to fall back to a neutral value, while records that lack
 * something essential are dropped.
 */
import { cartOf, removedItemsOf, totalsOf } from './cart-of';

/**
 * Stands wherever a text, an amount or a product is expected, as a value that can't be read as
 * one.
 */
const odd = { odd: 1 };
const rice = { id: 7, name: 'Arroz', price: 5.5 };
const line = { id: 70, quantity: 2, total_price: 11, product: rice };
const cart = { id: 1, total_price: 11, items: [line] };

it.each([
  {
    given: { market_name: odd, tax: '4.90', discounts: 'none' },
    made: { market_name: null, tax: 4.9, discounts: [] },
  },
  { given: { total_price: '11.00', total_st: null }, made: { total_price: 11, total_st: 0 } },
  {
    given: { items: [{ ...line, quantity: '2', sku: 5, reference: 'azul', campaign_data: { seal: odd } }] },
    made: { items: [{ quantity: 2, sku: '5', reference: null, campaign_data: { seal: null } }] },
  },
  {
    given: { items: [{ ...line, price: 5.5, product: { id: 7 } }] },
    made: { items: [{ total_price: 11, product: { id: 7, name: 'Produto', price: 5.5 } }] },
  },
  {
    given: { items: [{ quantity: 2, price: 5.5, product: rice }] },
    made: { items: [{ quantity: 2, total_price: 11, product: rice }] },
  },
  {
    given: { items: [line, { ...line, product: odd }, { ...line, total_price: odd }, null] },
    made: { items: [line] },
  },
])('makes $made of $given', ({ given, made }) => {
  // Fields that a row doesn't name are ignored, but array lengths have to match, so the last row
  // also proves that its three unusable lines are gone.
  expect(cartOf({ ...cart, ...given })).toMatchObject(made);
});

it('tells what was taken out, whatever else the server says of it', () => {
  const removed = [{ total_price: '5.50', product: { name: 'Arroz', image: odd } }, { product: null }];
  expect(removedItemsOf(removed)).toEqual([{ total_price: 5.5, product: { name: 'Arroz', image: null } }]);
});

// One unreadable total is enough to reject the whole answer, even though the other total is fine.
it.each([
  { answer: { cart_id: 1, total_price: '1.250,00', total_items: '2' }, totals: [1250, 2] },
  { answer: { cart_id: 1, total_price: null, total_items: 2 }, totals: undefined },
])('reads the totals $totals', ({ answer, totals }) => {
  const read = totalsOf(answer);
  expect(read ? [read.total_price, read.total_items] : undefined).toEqual(totals);
});
