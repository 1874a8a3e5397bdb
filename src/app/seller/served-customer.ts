import { computed, inject, type Signal } from '@angular/core';
import type { SellerCustomer } from '../account/user.model';
import { VisitService } from '../markets/visit.service';
import { sameValues } from '../shell/core/same-values';
import { StoreOfPage } from '../storefront/store-of-page';

/**
 * The customer for whom a salesperson buys in the store of this page, or undefined while he sells in another one. To be
 * called for a field of the page or of its parts.
 */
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
