import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { CurrentLocationService } from '../location/current-location.service';
import { findCity } from '../location/find-city';
import type { Location } from '../location/location.model';
import { marketsOf } from '../markets/market-of';
import type { MarketId } from '../markets/market.model';
import { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf, innerRecordsOf, recordOf, resultsIn } from '../shell/core/records-of';
import { campaignItemsOf } from './campaign-items-of';
import { productOf, productsOf } from './product-of';
import type { CampaignItem, CampaignLimits, MarketWithProducts, Product, ProductId } from './product.model';
import { segmentedHeaders } from './segmented-headers';

interface ProductQuery {
  category?: number | string;
  searchTerm?: string;
  isCashback?: boolean;
  isLowPrice?: boolean;
  /** Of a cashback campaign. */
  code?: string;
}

/** The group has no store in the city of a place. */
export class UnservedPlaceError extends Error {}

/** Where a search looks when the place names no city. */
const homeCity = { city: 'São Luís', state: 'MA' };

/** Reads products, and what campaigns grant a customer for them. */
@Injectable({ providedIn: 'root' })
export class ProductService {
  private queryId?: string;

  constructor(
    private readonly http: HttpService,
    private readonly locations: CurrentLocationService,
  ) {}

  /** Products of a store, narrowed by whatever is given. */
  async get(marketId: MarketId, narrowed: ProductQuery = {}): Promise<{ results: Product[] }> {
    const { category, isCashback, isLowPrice, code, searchTerm } = narrowed;
    const answer = await orNothing(
      this.http.get(`${settings.apiUrl}/market/${pathSegment(marketId)}/product/`, {
        ...(category ? { product__category: category } : {}),
        ...(isCashback ? { is_cashback: 'true' } : {}),
        ...(isLowPrice ? { low_price: 'true' } : {}),
        ...(code ? { code } : {}),
        ...(searchTerm ? { search: searchTerm } : {}),
      }),
    );
    return { results: productsOf(resultsIn(answer)) };
  }

  /** What the detail leaves out stays as in `known`, the record of the list that led to it. */
  async getProductDetail(productId: ProductId, known?: Product): Promise<Product> {
    const url = `${settings.apiUrl}/api/products/product-detail/${pathSegment(productId)}/`;
    return productOf({ ...known, ...recordOf(await this.http.get(url)) });
  }

  /** The stores of a city that sell what is searched, each with its products. Fails outside the served cities. */
  async getProductsForMarket(search: string, place: Location | null): Promise<MarketWithProducts[]> {
    const wanted = place?.city || place?.name ? place : homeCity;
    const city = await this.locations.findServed((cities) => findCity(cities, wanted));
    if (!city) throw new UnservedPlaceError();
    const answer = await orNothing(
      this.http.get(`${settings.apiUrl}/api/products/products/`, {
        city: city.id,
        search,
      }),
    );
    return marketsOf<MarketWithProducts>(answer).map((market) => ({
      ...market,
      products: productsOf(innerRecordsOf(market.products)),
    }));
  }

  async getCampaignUserLimit(
    barcode: string | number,
    campaignNumber: string | number,
  ): Promise<CampaignLimits> {
    const body = { barcode: String(barcode), campaign_number: String(campaignNumber) };
    const asking = this.http.ask(`${settings.apiUrl}/online-campaigns/product-limits/`, body);
    const limits = foundRecordOf<CampaignLimits>(await orNothing(asking), {
      numbers: ['MoneyLimit', 'QuantityLimit', 'max_quantity'],
    });
    return limits ?? {};
  }

  /** The prices that campaigns grant one customer, given the store's `external_code`. */
  async getCampaignItem(
    marketCode: number | string,
    clientDocument: string,
    sellerDocument?: string | null,
  ): Promise<CampaignItem[]> {
    const body = {
      market_id: marketCode,
      client_id: clientDocument,
      ...(sellerDocument ? { seller_id: sellerDocument } : {}),
      online_market: true,
    };
    const url = `${settings.apiUrl}/api/campaigns/on/api/v1/campaign_item/list/`;
    return campaignItemsOf(await orNothing(this.http.ask(url, body, segmentedHeaders)));
  }

  /**
   * The search that led to the products on the screen, for the search service's statistics. Undefined as long as no
   * screen calls `setQueryIdAlgolia`.
   */
  getQueryIdAlgolia(): string | undefined {
    return this.queryId;
  }

  // No screen calls what follows: one product as its store lists it, and the id of the search that led to it.

  async getProduct(marketId: MarketId, productId: ProductId): Promise<Product> {
    const url = `${settings.apiUrl}/market/${pathSegment(marketId)}/product/${pathSegment(productId)}/`;
    return productOf(await this.http.get(url));
  }

  setQueryIdAlgolia(queryId: string): void {
    this.queryId = queryId;
  }
}
