import type { Market } from './market.model';

/** They decide for whom somebody buys in a store, and at which prices. */
const terms = [
  'slug',
  'external_code',
  'filial_id',
  'is_wholesale',
  'is_external_sale',
  'is_salesforce_flow',
  'is_distribution_center',
] as const;

/** They decide what a store shows, and on which pages. */
const shelves = [
  'is_cashback',
  'is_counter_sales_flow',
  'is_market_place_main',
  'has_product_wallet',
  'product_markets',
  'virtual_store_from',
  'c2c_has_seller_commission',
] as const;

/** Whether a visit can begin with this record. A list or a search may name only what it shows of a store. */
export function tellsAll(store: Market): boolean {
  return [...terms, ...shelves].every((name) => store[name] !== undefined);
}

/** Changes with whatever changes a buyer's prices or carts. */
export function sellingTerms(store: Market): string {
  return terms.map((name) => store[name] || '').join('/');
}
