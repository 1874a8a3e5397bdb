import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { MarketDelivery, MarketDeliveryRequest } from '../electronics/electronics.model';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf } from '../shell/core/records-of';
import type { CartSplit, MarketId, MarketSchedule } from './market.model';

/** Where, when and on what terms a store delivers. */
@Injectable({ providedIn: 'root' })
export class MarketTermsService {
  constructor(private readonly http: HttpService) {}

  /** Succeeds when a distribution centre of an external-sale store serves the place. */
  async getExternalProducts(marketId: MarketId, city: string, state: string): Promise<void> {
    await this.http.get(`${settings.apiUrl}/market/${pathSegment(marketId)}/product/`, {
      city,
      state,
      page: '1',
    });
  }

  async getExchangeMarket(marketId: MarketId): Promise<{ has_exchange: boolean }> {
    return recordOf(await this.http.get(`${settings.apiUrl}/market/${pathSegment(marketId)}/has_exchange/`));
  }

  async getMarketSchedule(marketId: MarketId): Promise<MarketSchedule> {
    return recordOf(
      await this.http.get(`${settings.apiUrl}/api/products/market/${pathSegment(marketId)}/schedule/`),
    );
  }

  async getMarketSchedulePreference(marketId: MarketId): Promise<MarketSchedule> {
    return recordOf(
      await this.http.get(`${settings.apiUrl}/auth/me/schedule-preference/`, { market_id: marketId }),
    );
  }

  async getCartSplit(cartId: number | string, addressId?: number | string): Promise<CartSplit> {
    const query = addressId ? `?shipping_address_pk=${addressId}` : '';
    return recordOf(
      await this.http.get(`${settings.apiUrl}/express/order_split/${pathSegment(cartId)}${query}`),
    );
  }

  async getMarketDelivery(request: MarketDeliveryRequest): Promise<MarketDelivery> {
    return recordOf(await this.http.post(`${settings.apiUrl}/api/products/market-delivery/`, request));
  }

  getStatusList(order?: number | string): Promise<unknown[]> {
    return this.http.get(`${settings.apiUrl}/market/status-list/${order ? `?order=${order}` : ''}`);
  }
}
