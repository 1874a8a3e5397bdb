import { computed, inject, resource, type Signal } from '@angular/core';
import { valueOf } from '../shell/core/read-value';
import { waitedFor } from '../shell/core/waited-for';
import type { Market } from './market.model';
import { MarketService } from './market.service';

/**
 * A store for a sheet that tells these facts of it. What a list or a search left out is read from the store's own record.
 * To be called for a field of the sheet.
 */
export function storeFacts<M extends Market>(shown: Signal<M>, ...facts: (keyof Market)[]) {
  const markets = inject(MarketService);
  const known = computed(() => ({ ...markets.ownRecordOf(shown().id), ...shown() }));
  const own = resource({
    params: () => (facts.some((fact) => known()[fact] === undefined) ? shown().id : undefined),
    loader: ({ params: id }) => waitedFor(markets.getMarketDetail(id)),
  });
  return { store: computed(() => ({ ...known(), ...valueOf(own) })), own };
}
