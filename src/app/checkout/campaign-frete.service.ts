import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import type { Cart } from '../cart/cart.model';
import type { MarketId } from '../markets/market.model';
import { orNothing } from '../shell/core/or-nothing';
import { foundRecordOf } from '../shell/core/records-of';
import type { FreeShipping } from './order.model';

@Injectable({ providedIn: 'root' })
export class CampaignFreteService {
  constructor(private readonly http: HttpService) {}

  /** Whether a store lowers or waives the delivery fee of this customer's cart. An empty record where it has no campaign. */
  async getCampaignFrete(
    cpf: string | null | undefined,
    { total_price, items }: Pick<Cart, 'total_price' | 'items'>,
    marketId: MarketId,
  ): Promise<FreeShipping> {
    const url = `${settings.apiUrl}/api/products/market/${pathSegment(marketId)}/frete-gratis/`;
    const body = {
      client_id: (cpf ?? '').replace(/[.-]/g, ''),
      order_price: total_price,
      products: items.map(({ product, quantity }) => ({ product_id: product.sku, quantity })),
    };
    return foundRecordOf<FreeShipping>(await orNothing(this.http.ask(url, body))) ?? {};
  }
}
