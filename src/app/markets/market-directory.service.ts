import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { StorageService } from '../device/storage.service';
import { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { resultsIn } from '../shell/core/records-of';
import { marketCategoriesOf, marketsOf } from './market-of';
import type { Market, MarketCategory, MarketId } from './market.model';

/** Lists of stores: those of a place, and those that the customer has marked. */
@Injectable({ providedIn: 'root' })
export class MarketDirectoryService {
  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
  ) {}

  async getCategories(): Promise<MarketCategory[]> {
    const url = `${settings.apiUrl}/api/products/market-category/`;
    return marketCategoriesOf(await this.http.get(url));
  }

  async getNearby(
    latitude: number,
    longitude: number,
    category: string | null = null,
    withoutCashback = false,
  ): Promise<Market[]> {
    const place = `ordering=distance&coordinates=${latitude},${longitude}&without_cashback=${withoutCashback}`;
    const url = `${settings.apiUrl}/market/nearby/?${place}${category ? `&category=${category}` : ''}`;
    const results = resultsOf(await orNothing(this.http.get(url)));
    if (results.length > 0) await this.storage.set(`markets${category}`, results);
    return results;
  }

  async getFavorites(): Promise<{ results: Market[] }> {
    return { results: resultsOf(await orNothing(this.http.get(`${settings.apiUrl}/auth/me/favorites/`))) };
  }

  // No screen calls what follows: other lists of stores, calls for new ones, and the marking of favourites.

  async getByCity(
    city: string,
    state: string,
    category: string | null = null,
    withoutCashback = false,
  ): Promise<Market[]> {
    const answer = await orNothing(
      this.http.get(`${settings.apiUrl}/market/`, {
        city,
        state,
        without_cashback: withoutCashback,
        ...(category ? { category } : {}),
      }),
    );
    return resultsOf(answer);
  }

  requestRefreshPlaces(
    latitude: number,
    longitude: number,
    category: string | null = null,
  ): Promise<{ total_created: number }> {
    const body = { coordinates: `${latitude},${longitude}`, category };
    return this.http.post(`${settings.apiUrl}/market/refresh/`, body);
  }

  async invite(marketId: MarketId): Promise<void> {
    await this.http.post(`${settings.apiUrl}/market/${pathSegment(marketId)}/invite/`);
  }

  async favorite(marketId: MarketId): Promise<void> {
    await this.http.post(`${settings.apiUrl}/auth/me/favorites/`, { market_id: marketId });
  }

  async unFavorite(marketId: MarketId): Promise<void> {
    await this.http.delete(`${settings.apiUrl}/auth/me/favorites/${pathSegment(marketId)}/`);
  }

  async isFavorite(marketId: MarketId): Promise<boolean> {
    const { results } = await this.getFavorites();
    return results.some((market) => market.id === marketId);
  }
}

function resultsOf(answer: unknown): Market[] {
  return marketsOf(resultsIn(answer));
}
