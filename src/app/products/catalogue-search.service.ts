import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { UserService } from '../account/user.service';
import { MarketService } from '../markets/market.service';
import { searchHeaders } from '../markets/search-headers';
import { HttpService } from '../shell/core/http.service';
import { innerRecordsOf, recordOf, recordsOf } from '../shell/core/records-of';
import { onlyForSale } from './only-for-sale';
import type { ProductPage } from './product-algolia.service';
import { productFacets, type ProductSelection } from './product-facets';
import { productIndexUrl } from './product-index-url';
import { productsOf } from './product-of';
import { type ProductHit, productOfHit } from './product-of-hit';

interface ProductSearch extends ProductSelection {
  query?: string;
  /** From 0. */
  page?: number;
  hitsPerPage?: number;
  /** "nameAsc", "nameDesc", "priceAsc" or "priceDesc"; else the best match comes first. */
  order?: string;
  clickAnalytics?: boolean;
}

interface TopSearches {
  limit?: number;
  orderBy: string;
  direction: 'asc' | 'desc';
  startDate?: string;
  endDate?: string;
  offset?: number;
}

/**
 * No screen asks it yet: products by category, offer or cashback, and the words that customers search most. Shelves ask
 * `ProductAlgoliaService`.
 */
@Injectable({ providedIn: 'root' })
export class CatalogueSearchService {
  constructor(
    private readonly http: HttpService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
  ) {}

  async searchProducts(search: ProductSearch): Promise<ProductPage> {
    const { query, page = 0, hitsPerPage = 30, order, clickAnalytics = true } = search;
    const profile = await this.userService.getUserExternalProfileStorage();
    const facets = productFacets(search, onlyForSale(this.marketService.currentMarket, profile));
    const params = {
      page,
      hitsPerPage,
      clickAnalytics,
      facetFilters: JSON.stringify(facets),
      ...(query && { query }),
    };
    const url = productIndexUrl(order);
    return this.adapterOfItems(recordOf(await this.http.get(url, params, searchHeaders)));
  }

  adapterOfItems(answer: ProductPage<ProductHit>): ProductPage {
    return { ...answer, hits: productsOf(innerRecordsOf<ProductHit>(answer.hits).map(productOfHit)) };
  }

  async getTopWordsSearches(wanted: TopSearches): Promise<{ search: string; count: number }[]> {
    const { limit = 3, orderBy, direction, startDate = '', endDate = '', offset = 1 } = wanted;
    const answer = await this.http.get(
      `${settings.algoliaAnalyticsUrl}/2/searches`,
      { index: settings.algoliaIndexName, limit, orderBy, direction, startDate, endDate, offset },
      { ...searchHeaders, 'X-Algolia-API-Key': settings.algoliaAnalyticsToken },
    );
    return recordsOf(recordOf<{ searches: unknown }>(answer).searches, 'search', { texts: ['search'] });
  }
}
