import type { Params } from '@angular/router';
import type { Market, MarketId } from '../markets/market.model';
import { storePage } from '../markets/store-page';
import { frontRoute } from '../markets/wholesale';

/** Where a product page leads, when that isn't simply the page before it. */
export interface WayOut {
  commands: unknown[];
  direction: 'back' | 'forward';
  queryParams?: Params;
}

/** To the selection or the category that the page was opened from. */
export function wayToList(opener: Params, marketId: MarketId): WayOut | undefined {
  if (opener['selectionId']) {
    return { commands: ['/tabs/market', marketId, 'selection', opener['selectionId']], direction: 'back' };
  }
  return opener['categoryList'] === 'true'
    ? { commands: storePage('product-category-list', marketId), direction: 'forward' }
    : undefined;
}

/** Who came from a search of all stores, a push message or a brand's list goes on in the store. */
export function wayToStore(
  opener: Params,
  marketId: MarketId,
  { added, market }: { added: boolean; market?: Market | null },
): WayOut | undefined {
  const { result_all_search, selectedCategory, push, brandModal } = opener as Partial<Record<string, string>>;
  const front = frontRoute(marketId, market);
  if (result_all_search && added) return forward(...front);
  if (selectedCategory && push) return forward(...front, { selectedCategory });
  if (!brandModal) return undefined;
  return forward('/tabs/market', 'market-detail-forca-de-vendas', marketId, {
    ...(selectedCategory && { selectedCategory }),
    brandModal,
  });
}

function forward(...commands: unknown[]): WayOut {
  return { commands, direction: 'forward' };
}
