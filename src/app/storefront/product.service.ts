import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { StorageService } from '../device/storage.service';
import { CurrentLocationService } from '../location/current-location.service';
import { findCity } from '../location/find-city';
import type { Location } from '../location/location.model';
import type { MarketId } from '../markets/market.model';
import type {
  CampaignItem,
  CampaignLimits,
  MarketWithProducts,
  Product,
  ProductId,
} from '../products/product.model';
import { HttpService } from '../shell/core/http.service';

/** Campaign price of one product in a wholesale or external-sale store. */
export interface CampaignProductPrice {
  /** From this quantity on. */
  quantity: number;
  price: number;
  /** Goes to the cart as `bxcore_campaign_id`. */
  id_campaign: number;
  end_date: string;
}

/** By `sku`. */
export type CampaignProducts = Record<string, CampaignProductPrice>;

export interface ProductQuery {
  category?: number | string;
  searchTerm?: string;
  isCashback?: boolean;
  isLowPrice?: boolean;
  /** Of a cashback campaign. */
  code?: string;
}

/** Reads products, and keeps the campaign prices of the store that the customer is in. */
@Injectable({ providedIn: 'root' })
export class ProductService {
  private queryId?: string;

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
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

  /** The campaign prices of a branch, or of the stores of a city when the market has no branch of its own. */
  getCampaignProducts(market: {
    filial_id?: number | string | null;
    state: string;
    city: string;
  }): Promise<CampaignProducts> {
    const { filial_id, state, city } = market;
    return this.http.get(
      `${settings.apiUrl}/voderozoze/product/`,
      filial_id ? { id_filial: filial_id } : { state, city },
    );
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

  getStorageCampaignProducts(): Promise<CampaignProducts | null> {
    return this.storage.get('campaignProducts');
  }

  setStorageCampaignProducts(products: CampaignProducts): Promise<void> {
    return this.storage.set('campaignProducts', products);
  }

  removeStorageCampaignProducts(): Promise<void> {
    return this.storage.remove('campaignProducts');
  }

  /** The search that led to the products on the screen, for the search service's statistics. */
  getQueryIdAlgolia(): string | undefined {
    return this.queryId;
  }

  setQueryIdAlgolia(queryId: string): void {
    this.queryId = queryId;
  }
}
