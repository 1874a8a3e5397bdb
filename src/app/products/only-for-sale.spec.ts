import type { ExternalSaleProfile } from '../account/user.model';
import type { Market } from '../markets/market.model';
import { onlyForSale } from './only-for-sale';

const forSalespeople = { is_salesforce_flow: true, external_code: 777 };

it.each([
  { market: { external_code: 101 }, profile: null, only: true },
  { market: { external_code: 777 }, profile: null, only: true },
  { market: forSalespeople, profile: null, only: false },
  { market: { ...forSalespeople, external_code: '777' }, profile: null, only: false },
  { market: { ...forSalespeople, external_sale: true }, profile: { is_seller: true }, only: true },
  { market: { external_code: 101 }, profile: { is_seller: true, seller: {} }, only: false },
])('is $only for $profile in $market', ({ market, profile, only }) => {
  expect(onlyForSale(market as Market, profile as ExternalSaleProfile | null)).toBe(only);
});
