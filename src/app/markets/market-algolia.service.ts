import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { ResponseCacheService } from '../device/response-cache.service';
import type { Location } from '../location/location.model';
import { HttpService } from '../shell/core/http.service';
import { recordOf, recordsOf } from '../shell/core/records-of';
import type { Market } from './market.model';
import { marketsOf } from './market-of';
import { searchHeaders } from './search-headers';

export interface MarketSearch {
  query?: string;
  categoryId?: string;
  cityId?: string | number;
  /** From 0. */
  page?: number;
  hitsPerPage?: number;
  /** The nearest stores come first. */
  location?: Location | null;
  /** No screen sets it yet: all stores but the electronics store itself, also those that ordinary lists leave out. */
  dover?: boolean;
  /** The stores that ordinary lists leave out. */
  notListMarket?: boolean;
  /** In all cities, whatever `cityId` says. */
  isModalDover?: boolean;
}

export interface MarketPage {
  hits: Market[];
  /** Number of stores on all pages. */
  nbHits: number;
}

const readAheadGroup = 'stores read ahead';
/** In seconds: stores open and close. */
const freshFor = 120;

/** Finds stores in the index of the hosted search service. */
@Injectable({ providedIn: 'root' })
export class MarketAlgoliaService {
  constructor(
    private readonly http: HttpService,
    private readonly cache: ResponseCacheService,
  ) {}

  async search(search: MarketSearch): Promise<MarketPage> {
    const params = paramsOf(search);
    const known = this.cache.get<MarketPage>(`${readAheadGroup} ${params}`);
    this.cache.clearGroup(readAheadGroup);
    return known ?? this.ask(params);
  }

  /** Has the answer ready, in case the next search is this one and comes soon. Later ones ask anew. */
  async readAhead(search: MarketSearch): Promise<void> {
    const params = paramsOf(search);
    this.cache.set(`${readAheadGroup} ${params}`, await this.ask(params), freshFor, readAheadGroup);
  }

  private async ask(params: string): Promise<MarketPage> {
    const url = `${settings.algoliaUrl}/1/indexes/${settings.algoliaMarketIndexName}/query`;
    const answer = recordOf<MarketPage>(await this.http.ask(url, { params }, searchHeaders));
    const hits = recordsOf<Market>(answer.hits).map((hit) => ({ ...hit, id: hit.objectID ?? hit.id }));
    return { ...answer, hits: marketsOf(hits) };
  }
}

function paramsOf(search: MarketSearch): string {
  const { query, page = 0, hitsPerPage = 30, location } = search;
  const params = new URLSearchParams({
    page: String(page),
    hitsPerPage: String(hitsPerPage),
    facetFilters: buildFacetFilters(search),
  });
  if (query) params.set('query', query);
  const point = location?.latLng;
  if (point) params.set('aroundLatLng', `${point.lat},${point.lng}`);
  return params.toString();
}

/** The conditions that a store must meet, all of them. */
function buildFacetFilters(search: MarketSearch): string {
  const { categoryId, cityId, dover, notListMarket = false, isModalDover } = search;
  const conditions: string[] = [];
  if (categoryId) conditions.push(`category_id_list:${categoryId}`);
  if (cityId && !isModalDover) conditions.push(`city_id:${cityId}`);
  conditions.push(dover ? 'is_market_place_main:false' : `not_list_market:${notListMarket}`);
  // The index takes the members of an inner list as alternatives.
  return JSON.stringify(conditions.map((condition) => [condition]));
}
