import type { MarketId } from './market.model';

/**
 * The route to a list or a product of a store. It names the store, because the toolkit keeps one page for each address:
 * else the pages of two stores would be one.
 */
export function storePage(name: string, marketId: MarketId, parameters: object = {}): unknown[] {
  return ['/tabs/market/product', name, { marketId, ...parameters }];
}
