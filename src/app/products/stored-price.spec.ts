/*
 * Checks at which second a stored campaign price expires, and how a valid one changes the prices
 * that a product shows in a list.
 */
import type { CampaignProducts } from '../markets/campaign-prices.service';
import type { Market } from '../markets/market.model';
import type { Product } from './product.model';
import { isExpired, withStoredPrice } from './stored-price';

const stored = { quantity: 1, price: 9.9, id_campaign: 1, end_date: '2999-01-01' };

// Months count from 0, so 4 is May. The comparison is strict: at 23:59:00 the price still holds,
// one second later it doesn't.
it.each([
  { now: new Date(2025, 4, 10, 23, 59), expired: false },
  { now: new Date(2025, 4, 10, 23, 59, 1), expired: true },
])('a price that ends on 10 May at $now: expired $expired', ({ now, expired }) => {
  expect(isExpired({ ...stored, end_date: '2025-05-10' }, now)).toBe(expired);
});

// A stored 9.9 goes into `low_price` where the product has an offer, and the 14 stays as the old
// price; without an offer it replaces the 14 itself.
it.each([
  { why: 'an offer', low_price: 12.5, shown: { price: 14, low_price: 9.9, is_low_price: true } },
  { why: 'no offer', shown: { price: 9.9 } },
  { why: 'amounts as text', entry: { quantity: '1', price: '9.90' }, shown: { price: 9.9 } },
  { why: 'a minimum', entry: { quantity: 6 }, shown: { price: 14 } },
  { why: 'an expired price', entry: { end_date: '2020-01-01' }, shown: { price: 14 } },
  { why: 'a retail store', is_wholesale: false, shown: { price: 14 } },
])('lays a stored price over a list: $why', ({ low_price = null, entry, is_wholesale = true, shown }) => {
  // Frozen, so that a write to the product would throw: the function has to return a copy or the
  // product as it is.
  const product = Object.freeze({ sku: '7', price: 14, low_price, is_low_price: false }) as Product;
  const campaignProducts = { 7: { ...stored, ...entry } } as CampaignProducts;
  const market = { is_wholesale } as Market;
  expect(withStoredPrice(product, { market, campaignProducts })).toMatchObject(shown);
});
