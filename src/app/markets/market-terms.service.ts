import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { MarketDelivery, MarketDeliveryRequest } from '../electronics/electronics.model';
import { failureOf } from '../shell/core/http-failure';
import { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf, recordOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type { CartSplit, MarketId, MarketSchedule } from './market.model';

const hours: Fields<MarketSchedule> = {
  texts: ['delivery_starts_at', 'delivery_ends_at'],
  numbers: ['delivery_window'],
};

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
    const answer = await this.http.get(`${settings.apiUrl}/market/${pathSegment(marketId)}/has_exchange/`);
    return recordOf<{ has_exchange: boolean }>(answer, { flags: ['has_exchange'] });
  }

  /** Empty texts for a store without hours of its own. */
  async getMarketSchedule(marketId: MarketId): Promise<MarketSchedule> {
    const url = `${settings.apiUrl}/api/products/market/${pathSegment(marketId)}/schedule/`;
    const schedule = foundRecordOf<MarketSchedule>(await orNothing(this.http.get(url)), hours);
    return schedule ?? { delivery_starts_at: '', delivery_ends_at: '' };
  }

  async getMarketSchedulePreference(marketId: MarketId): Promise<MarketSchedule> {
    return recordOf<MarketSchedule>(
      await this.http.get(`${settings.apiUrl}/auth/me/schedule-preference/`, { market_id: marketId }),
      hours,
    );
  }

  /** Without orders for a cart that stays whole, or that the store refuses to split. */
  async getCartSplit(cartId: number | string, addressId?: number | string): Promise<CartSplit> {
    const query = addressId ? `?shipping_address_pk=${addressId}` : '';
    const url = `${settings.apiUrl}/express/order_split/${pathSegment(cartId)}${query}`;
    const split = foundRecordOf<CartSplit>(await this.http.get(url).catch(nothingIfRefused), {
      numbers: ['total_price', 'total_delivery_tax', 'total_service_tax'],
      lists: {
        orders: {
          numbers: ['amount', 'delivery_tax', 'products_count'],
          lists: { products: { texts: ['image', 'name'], numbers: ['price', 'quantity'] } },
        },
      },
    });
    return split ?? { orders: [], total_price: 0, total_delivery_tax: 0, total_service_tax: 0 };
  }

  async getMarketDelivery(request: MarketDeliveryRequest): Promise<Partial<MarketDelivery>> {
    const url = `${settings.apiUrl}/api/products/market-delivery/`;
    return foundRecordOf(await orNothing(this.http.ask(url, request))) ?? {};
  }

  // No screen calls what follows: the states of an order, which `OrderService` tells.

  getStatusList(order?: number | string): Promise<unknown[]> {
    return this.http.get(`${settings.apiUrl}/market/status-list/${order ? `?order=${order}` : ''}`);
  }
}

function nothingIfRefused(reason: unknown): null {
  if (failureOf(reason).isFinal) return null;
  throw reason;
}
