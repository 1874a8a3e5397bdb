import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { CurrentLocationService } from '../location/current-location.service';
import { findCity } from '../location/find-city';
import type { Location } from '../location/location.model';
import type { MarketId } from '../markets/market.model';
import type { CampaignItem, CampaignLimits, MarketWithProducts, Product, ProductId } from './product.model';
import { HttpService } from '../shell/core/http.service';

export interface ProductQuery {
  category?: number | string;
  searchTerm?: string;
  isCashback?: boolean;
  isLowPrice?: boolean;
  /** Of a cashback campaign. */
  code?: string;
}

/** Reads products, and what campaigns grant a customer for them. */
@Injectable({ providedIn: 'root' })
export class ProductService {
  private queryId?: string;

  constructor(
    private readonly http: HttpService,
    private readonly locations: CurrentLocationService,
  ) {}

  /** Products of a store, narrowed by whatever is given. */
  get(marketId: MarketId, narrowed: ProductQuery = {}): Promise<{ results: Product[] }> {
    const { category, isCashback, isLowPrice, code, searchTerm } = narrowed;
    return this.http.get(`${settings.apiUrl}/market/${marketId}/product/`, {
      ...(category ? { product__category: category } : {}),
      ...(isCashback ? { is_cashback: 'true' } : {}),
      ...(isLowPrice ? { low_price: 'true' } : {}),
      ...(code ? { code } : {}),
      ...(searchTerm ? { search: searchTerm } : {}),
    });
  }

  getProduct(marketId: MarketId, productId: ProductId): Promise<Product> {
    return this.http.get(`${settings.apiUrl}/market/${marketId}/product/${productId}/`);
  }

  getProductDetail(productId: ProductId): Promise<Product> {
    return this.http.get(`${settings.apiUrl}/api/products/product-detail/${encodeURIComponent(productId)}/`);
  }

  /** The stores of a city that sell what is searched, each with its products. Fails outside the served cities. */
  async getProductsForMarket(search: string, place: Location): Promise<MarketWithProducts[]> {
    const city = findCity(await this.locations.getCities(), place);
    if (!city) throw new Error('No store serves this city');
    return this.http.get(`${settings.apiUrl}/api/products/products/`, { city: city.id, search });
  }

  getCampaignUserLimit(barcode: string | number, campaignNumber: string | number): Promise<CampaignLimits> {
    return this.http.post(`${settings.apiUrl}/online-campaigns/product-limits/`, {
      barcode: String(barcode),
      campaign_number: String(campaignNumber),
    });
  }

  /** The prices that campaigns grant one customer, given the store's `external_code`. */
  getCampaignItem(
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
    return this.http.post(`${settings.apiUrl}/api/campaigns/on/api/v1/campaign_item/list/`, body, {
      Authorization: `Api-Key ${settings.campaingnsSegmentedToken}`,
      'Content-Type': 'application/json',
    });
  }

  /** The search that led to the products on the screen, for the search service's statistics. */
  getQueryIdAlgolia(): string | undefined {
    return this.queryId;
  }

  setQueryIdAlgolia(queryId: string): void {
    this.queryId = queryId;
  }
}
