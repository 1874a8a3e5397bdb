import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import { documentDigits } from '../account/document-of';
import type { ExternalSaleProfile, User } from '../account/user.model';
import { StorageService } from '../device/storage.service';
import type { MarketDelivery, MarketDeliveryRequest } from '../electronics/electronics.model';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { recordOf, recordsOf, resultsOf } from '../shell/core/records-of';
import type {
  Brand,
  CartSplit,
  DiscountListDetail,
  FavoriteMarket,
  HomeMarket,
  Market,
  MarketCategories,
  MarketCategory,
  MarketId,
  MarketSchedule,
  Supplier,
} from './market.model';

/** Sent in place of the customer's token, which the favourite stores don't ask for. */
const favoriteHeaders = { 'Api-Key': settings.marketFavoriteKey, 'Content-Type': 'application/json' };

/** Knows which store the customer is in, and asks the commerce server about stores. */
@Injectable({ providedIn: 'root' })
export class MarketService {
  private current: Market | null = null;
  private readonly market = new BehaviorSubject<Market | null>(null);
  private readonly marketCategories = new BehaviorSubject<MarketCategories | null>(null);
  private readonly favoriteMarket = this.personalData.kept<FavoriteMarket | null>(null);
  private readonly favoriteMarketCity = this.personalData.kept(false);
  private readonly category = new BehaviorSubject('');

  /** Each store that the customer enters. Its receivers still find the former one in `currentMarket`. */
  readonly marketChanged = this.market.asObservable();
  /** The same stores, for readers of their `category_id`. */
  readonly categoryId$ = this.marketChanged;
  readonly marketCategories$ = this.marketCategories.asObservable();
  readonly favoriteMarket$ = this.favoriteMarket.asObservable();
  /** True once the customer chose a favourite store: its city then decides which stores are listed. */
  readonly favoriteMarketCity$ = this.favoriteMarketCity.asObservable();

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
    private readonly personalData: PersonalDataService,
  ) {}

  /** The store that the customer is in; null until the first one is entered. */
  get currentMarket(): Market | null {
    return this.current;
  }

  setMarket(market: Market): void {
    this.market.next(market);
    this.current = market;
  }

  /**
   * The store of a page's address, in full. It becomes the current one where it isn't, as after a reload; else its
   * detail is laid over what is known, and nobody hears of a change of store.
   */
  async completeMarket(marketId: MarketId): Promise<Market> {
    const before = this.current;
    const detail = await this.getMarketDetail(marketId);
    const known = this.current;
    if (known && String(known.id) === String(marketId)) {
      // The way into a store may have marked it as a salesperson's, of which its detail knows nothing.
      const marks = (['is_salesforce_galpori', 'is_salesforce_customer_user'] as const).filter(
        (mark) => known[mark],
      );
      this.current = {
        ...known,
        ...detail,
        ...Object.fromEntries(marks.map((mark) => [mark, true])),
        id: known.id,
      };
      return this.current;
    }
    const market = await this.withOpenSale(detail);
    // Unless the customer has entered another one meanwhile.
    if (this.current === before) this.setMarket(market);
    return market;
  }

  /** A wholesale sale outlasts a new read of its store, as after a reload: the carts stay the customer's. */
  async withOpenSale(store: Market): Promise<Market> {
    const isLeft = !!this.current && String(this.current.id) !== String(store.id);
    if (isLeft || !store.is_distribution_center || !(await this.storage.get('customer'))) return store;
    const { asWholesale } = await import('./wholesale');
    return asWholesale(store, await this.storage.get<ExternalSaleProfile>('externalProfile'));
  }

  setCategoryMarket(categoryId: string): void {
    this.category.next(categoryId);
  }

  setMarketCategories(categories: MarketCategories): void {
    this.marketCategories.next(categories);
  }

  setFavoriteMarket(favorite: FavoriteMarket | null): void {
    this.favoriteMarket.next(favorite);
  }

  setFavoriteMarketCity(chosen: boolean): void {
    this.favoriteMarketCity.next(chosen);
  }

  /** True while a salesperson sells without a registered customer. */
  getStorageVendaAvulsa(): Promise<true | null> {
    return this.storage.get<true>('vendaAvulsa');
  }

  setStorageVendaAvulsa(): Promise<void> {
    return this.storage.set('vendaAvulsa', true);
  }

  removeStorageVendaAvulsa(): Promise<void> {
    return this.storage.remove('vendaAvulsa');
  }

  async get(
    marketId: MarketId,
    location?: { latLng?: { lat: number | string; lng: number | string } } | null,
  ): Promise<Market> {
    const place = location?.latLng;
    const query = place ? `?coordinates=${place.lat},${place.lng}&cached=true` : '';
    return marketOf(await this.http.get(`${settings.apiUrl}/market/${pathSegment(marketId)}/${query}`));
  }

  async getMarketDetail(marketId: MarketId): Promise<Market> {
    const url = `${settings.apiUrl}/api/products/market-detail/${pathSegment(marketId)}/`;
    return marketOf(await this.http.get(url));
  }

  async getBySlug(slug: string): Promise<Market> {
    const url = `${settings.apiUrl}/api/products/market-detail-slug/${pathSegment(slug)}/`;
    return marketOf(await this.http.get(url));
  }

  async getCategories(): Promise<MarketCategory[]> {
    const url = `${settings.apiUrl}/api/products/market-category/`;
    return recordsOf<MarketCategory>(await this.http.get(url), 'name');
  }

  async getCityCategories(cityCode: string): Promise<MarketCategory[]> {
    const url = `${settings.apiUrl}/api/home/v1/market/category/list/${cityCode}/`;
    return recordsOf<MarketCategory>(await this.http.get(url), 'name');
  }

  async getMarketHomeList(point: { latitude: number; longitude: number }): Promise<HomeMarket[]> {
    const url = `${settings.apiUrl}/api/home/v1/market/home/list/`;
    return recordsOf<HomeMarket>(await this.http.post(url, point), 'company_name');
  }

  /** The store kept for a CPF or CNPJ, or for visitors when there is none. */
  async getFavoriteMarket(document?: string | null): Promise<FavoriteMarket> {
    const body = { document: documentDigits(document) };
    const url = `${settings.apiUrl}/api/insights/market-default/users/`;
    return favoriteOf(await this.http.post(url, body, favoriteHeaders));
  }

  async updateFavoriteMarket(favorite: {
    document?: string | null;
    market_id: MarketId;
  }): Promise<FavoriteMarket> {
    const body = { ...favorite, document: documentDigits(favorite.document) };
    const url = `${settings.apiUrl}/api/insights/market-default/users/set-market/`;
    return favoriteOf(await this.http.post(url, body, favoriteHeaders));
  }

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

  async getFavorites(): Promise<{ results: Market[] }> {
    return { results: marketsOf(await this.http.get(`${settings.apiUrl}/auth/me/favorites/`)) };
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

  getStatusList(order?: number | string): Promise<unknown[]> {
    return this.http.get(`${settings.apiUrl}/market/status-list/${order ? `?order=${order}` : ''}`);
  }

  async getNearby(
    latitude: number,
    longitude: number,
    category: string | null = null,
    withoutCashback = false,
  ): Promise<Market[]> {
    const place = `ordering=distance&coordinates=${latitude},${longitude}&without_cashback=${withoutCashback}`;
    const url = `${settings.apiUrl}/market/nearby/?${place}${category ? `&category=${category}` : ''}`;
    const results = marketsOf(await this.http.get(url));
    if (results.length > 0) await this.storage.set(`markets${category}`, results);
    return results;
  }

  async getByCity(
    city: string,
    state: string,
    category: string | null = null,
    withoutCashback = false,
  ): Promise<Market[]> {
    const answer = await this.http.get(`${settings.apiUrl}/market/`, {
      city,
      state,
      without_cashback: withoutCashback,
      ...(category ? { category } : {}),
    });
    return marketsOf(answer);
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

  /** One page of the brands that a salesperson may sell; past the last page the server refuses. */
  async getBrands(customer: CentreCustomer, priceTable: string, page: number): Promise<{ results: Brand[] }> {
    const query = await this.salesQuery(customer, priceTable);
    return recordOf(await this.http.get(`${settings.apiUrl}/api/products/brands/?${query}${pageOf(page)}`));
  }

  /** One page of suppliers, or the one with the given id. */
  async getSuppliers(
    customer: CentreCustomer,
    priceTable = '',
    supplierId?: number | string | null,
    page = 1,
  ): Promise<{ results: Supplier[] } | Supplier> {
    const query = await this.salesQuery(customer, priceTable);
    const supplier = supplierId ? `${pathSegment(supplierId)}/` : '';
    return recordOf(
      await this.http.get(`${settings.apiUrl}/api/products/suppliers/${supplier}?${query}${pageOf(page)}`),
    );
  }

  async getDetailBrand(
    customer: CentreCustomer,
    priceTable: string,
    brandId: number | string,
  ): Promise<Brand> {
    const query = await this.salesQuery(customer, priceTable);
    return recordOf(
      await this.http.get(`${settings.apiUrl}/api/products/brands/${pathSegment(brandId)}/?${query}`),
    );
  }

  async getDetailProgressiveDiscount(
    marketId: MarketId,
    customer: CentreCustomer,
    priceTable: string,
    listId: number | string,
    document: string,
  ): Promise<DiscountListDetail> {
    const query = await this.salesQuery(customer, priceTable);
    const list = `${settings.apiUrl}/api/products/market/${pathSegment(marketId)}/campaigns/combos/${pathSegment(listId)}/`;
    return recordOf(await this.http.get(`${list}?${query}&document=${encodeURIComponent(document)}`));
  }

  /** What the seller's product wallets and the customer's centres let him see, in the customer's price table. */
  private async salesQuery(customer: CentreCustomer, priceTable: string): Promise<string> {
    const user = await this.storage.get<User>('user');
    const wallets = user?.external_sale_profile?.product_wallets ?? [];
    const centres = customer?.distributions_center ?? [];
    const limits = [
      ...wallets.map((wallet) => `product_wallets[]=${wallet.external_id}`),
      ...centres.map((id) => `market_ids[]=${id}`),
    ];
    return `${limits.join('&')}&price_table=${priceTable}`;
  }
}

type CentreCustomer = { distributions_center?: number[] | null } | null | undefined;

function marketOf(answer: unknown): Market {
  return recordOf<Market>(answer, 'id', 'company_name');
}

function marketsOf(answer: unknown): Market[] {
  return resultsOf<Market>(answer, 'id', 'company_name');
}

function favoriteOf(answer: unknown): FavoriteMarket {
  const favorite = recordOf<FavoriteMarket>(answer);
  return { ...favorite, market: marketOf(favorite.market) };
}

function pageOf(page: number): string {
  return page > 1 ? `&page=${page}` : '';
}
