import type { MarketPage } from '../market-algolia.service';

export const marketsPerPage = 30;

/** With fewer stores in all than a page holds, the first page is the last; else the list ends with an empty one. */
export function isLastPage({ hits, nbHits }: MarketPage): boolean {
  return nbHits < marketsPerPage || hits.length === 0;
}
