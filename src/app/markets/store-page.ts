import type { MarketId } from './market.model';

/**
 * The way to a list or a product of a store. The address names the store: the toolkit keeps one page for each
 * address, and those of two stores may lie over one another.
 */
export function storePage(name: string, marketId: MarketId, parameters: object = {}): unknown[] {
  return ['/tabs/market/product', name, { marketId, ...parameters }];
}
