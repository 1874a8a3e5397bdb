import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { MarketService } from '../markets/market.service';
import { frontRoute } from '../markets/wholesale';
import { ProductListItemService } from '../products/product-list-item.service';

/** No address names a product: after a reload there is none to show, and the way leads to the store or home. */
export function handedOver(record: 'selectedProduct' | 'selectedPack'): CanActivateFn {
  return () => {
    if (inject(ProductListItemService)[record]()) return true;
    const market = inject(MarketService).currentMarket;
    return inject(Router).createUrlTree(market ? frontRoute(market.id, market) : ['/tabs/menu']);
  };
}
