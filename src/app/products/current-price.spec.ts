import type { Market } from '../markets/market.model';
import { basePrice, calcDiscount, calcIcms, currentPrice, offerPrice, withIcms } from './current-price';

const product = { price: 10, low_price: 8, is_low_price: true, icms: 18, sale_price_icms: true };

it('takes an offer that is switched off for the offer price only, and 0 for no price', () => {
  const off = { ...product, is_low_price: false };
  expect([basePrice(off), offerPrice(off), basePrice(product, 0), basePrice(product, 9)]).toEqual([
    10, 8, 8, 9,
  ]);
});

it.each([
  { pays: true, marked: true, external: false, prices: [9.44, 9.44, 11.44, 9.44] },
  { pays: true, marked: true, external: true, prices: [8, 9.44, 11.44, 9.44] },
  { pays: true, marked: false, external: false, prices: [8, 8, 11.44, 8] },
  { pays: false, marked: true, external: false, prices: [8, 8, 10, 8] },
])(
  'buyer pays ICMS $pays, product marked $marked, external sale $external',
  ({ pays, marked, external, prices }) => {
    const buyer = { paysIcms: pays, market: { is_external_sale: external } as Market };
    const taxed = { ...product, sale_price_icms: marked };
    expect([
      currentPrice(taxed, buyer),
      withIcms(taxed, buyer, 8),
      calcDiscount(taxed, buyer, 10),
      calcIcms(taxed, buyer, '10'),
    ]).toEqual(prices);
  },
);
