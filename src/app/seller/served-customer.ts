import { computed, inject, type Signal } from '@angular/core';
import type { SellerCustomer } from '../account/user.model';
import { VisitService } from '../markets/visit.service';
import { sameValues } from '../shell/core/same-values';
import { StoreOfPage } from '../storefront/store-of-page';

/** For a field of a page of shelves: who is served in its store. Nobody while a sale in another one runs. */
export function servedCustomer(): Signal<SellerCustomer | undefined> {
  const store = inject(StoreOfPage);
  const visits = inject(VisitService);
  return computed(
    () => {
      const { market, customer } = visits.buyer();
      return market && customer && sameValues(market.id, store.market()?.id) ? customer : undefined;
    },
    { equal: sameValues },
  );
}
