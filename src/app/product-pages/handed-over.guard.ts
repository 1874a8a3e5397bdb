import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { MarketService } from '../markets/market.service';
import { frontRoute } from '../markets/wholesale';
import { ProductListItemService } from '../products/product-list-item.service';

/** After a reload there is no product to show, and the way leads to its store. */
export function handedOver(record: 'selectedProduct' | 'selectedPack'): CanActivateFn {
  return ({ paramMap }) => {
    if (inject(ProductListItemService)[record]()) return true;
    const market = inject(MarketService).currentMarket;
    const id = paramMap.get('marketId') ?? market?.id;
    return inject(Router).createUrlTree(id ? frontRoute(id, market) : ['/tabs/menu']);
  };
}
