import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import { documentDigits } from '../account/document-of';
import { StorageService } from '../device/storage.service';
import { failureOf } from '../shell/core/http-failure';
import { HttpService } from '../shell/core/http.service';
import { NewerWrites } from '../shell/core/newer-writes';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { ReadAhead } from '../shell/core/read-ahead';
import { recordOf } from '../shell/core/records-of';
import { sameValues } from '../shell/core/same-values';
import { homeMarketsOf, marketCategoriesOf, marketOf } from './market-of';
import type {
  FavoriteMarket,
  HomeMarket,
  Market,
  MarketCategories,
  MarketCategory,
  MarketId,
} from './market.model';

/** Sent in place of the customer's token, which the favourite stores don't ask for. */
const favoriteHeaders = { 'Api-Key': settings.marketFavoriteKey, 'Content-Type': 'application/json' };

/**
 * Knows which store the customer is in, and which is his favourite. The first screen loads it: beside what the home
 * tab asks for, only the ways to read one store stand here.
 */
@Injectable({ providedIn: 'root' })
export class MarketService {
  private current: Market | null = null;
  private readonly market = new BehaviorSubject<Market | null>(null);
  private readonly marketCategories = new BehaviorSubject<MarketCategories | null>(null);
  private readonly favoriteMarket = new BehaviorSubject<FavoriteMarket | null>(null);
  private readonly favoriteMarketCity = new BehaviorSubject(false);
  /** The stores' own records as they were read last, by the store's id. */
  private readonly ownRecords = new BehaviorSubject<Partial<Record<string, Market>>>({});
  private readonly written = new NewerWrites<FavoriteMarket>();
  private readonly favoriteRead = new ReadAhead((document: string) =>
    this.written.read(() => this.readFavorite(document), document),
  );

  /** Each store that the customer enters. Its receivers still find the former one in `currentMarket`. */
  readonly marketChanged = this.market.asObservable();
  readonly marketCategories$ = this.marketCategories.asObservable();
  readonly favoriteMarket$ = this.favoriteMarket.asObservable();
  /** True once the customer chose a favourite store: its city then decides which stores are listed. */
  readonly favoriteMarketCity$ = this.favoriteMarketCity.asObservable();

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
  ) {}

  /** The city whose categories are published; undefined until they are read. */
  get cityOfCategories(): string | undefined {
    return this.marketCategories.value?.cityCode;
  }

  /** The store that the customer is in; null until the first one is entered. */
  get currentMarket(): Market | null {
    return this.current;
  }

  /** Only `VisitService` enters a store. */
  setMarket(market: Market): void {
    this.market.next(market);
    this.current = market;
  }

  setMarketCategories(categories: MarketCategories): void {
    this.marketCategories.next(categories);
  }

  setFavoriteMarket(favorite: FavoriteMarket | null): void {
    this.favoriteMarket.next(favorite);
    if (favorite) void this.storage.set('favoriteMarket', favorite);
  }

  /** The next start begins with these categories. */
  keepCategories(categories: MarketCategories): void {
    void this.storage.set('marketCategories', categories);
  }

  /**
   * Publishes the customer's favourite store and the categories as the phone knows them from an earlier start. They
   * count until the servers have answered.
   */
  async recall(document?: string | null): Promise<void> {
    const [favorite, categories] = await Promise.all([
      this.storage
        .get('favoriteMarket')
        .then(favoriteOf)
        .catch(() => null),
      this.storage
        .get('marketCategories')
        .then(keptCategoriesOf)
        .catch(() => null),
    ]);
    // Once the home tab shows, the servers' answers are on their way, and newer.
    if (favorite?.document !== documentDigits(document) || this.favoriteMarket.observed) return;
    this.favoriteMarket.next(favorite);
    if (categories) this.marketCategories.next(categories);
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

  /** A store for the pages that follow an order; all others ask `getMarketDetail`. No screen gives a location. */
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
    return this.keep(marketId, marketOf(await this.http.get(url)));
  }

  async getBySlug(slug: string): Promise<Market> {
    const url = `${settings.apiUrl}/api/products/market-detail-slug/${pathSegment(slug)}/`;
    const store = marketOf(await this.http.get(url));
    return this.keep(store.id, store);
  }

  /** What a store's own record told last. All other records of it are hints: they may name only what they show. */
  ownRecordOf(marketId: MarketId): Market | undefined {
    return this.ownRecords.value[String(marketId)];
  }

  async getCityCategories(cityCode: string): Promise<MarketCategory[]> {
    const url = `${settings.apiUrl}/api/home/v1/market/category/list/${cityCode}/`;
    return marketCategoriesOf(await this.http.get(url));
  }

  async getMarketHomeList(point: { latitude: number; longitude: number }): Promise<HomeMarket[]> {
    const url = `${settings.apiUrl}/api/home/v1/market/home/list/`;
    return homeMarketsOf(await orNothing(this.http.ask(url, point)));
  }

  /** The store kept for a CPF or CNPJ, or for visitors when there is none. */
  getFavoriteMarket(document?: string | null): Promise<FavoriteMarket> {
    return this.favoriteRead.read(documentDigits(document));
  }

  /** Asks for the favourite store before the home tab is built, which then finds the answer. */
  readFavoriteAhead(document?: string | null): void {
    this.favoriteRead.begin(documentDigits(document));
  }

  async updateFavoriteMarket(favorite: {
    document?: string | null;
    market_id: MarketId;
  }): Promise<FavoriteMarket> {
    const body = { ...favorite, document: documentDigits(favorite.document) };
    const url = `${settings.apiUrl}/api/insights/market-default/users/set-market/`;
    const chosen = favoriteOf(await this.http.post(url, body, favoriteHeaders));
    const isFormer = ({ market }: FavoriteMarket) => !sameValues(market.id, chosen.market.id);
    this.written.note('favorite', (read, document) => document === body.document && isFormer(read));
    return chosen;
  }

  private keep(marketId: MarketId, store: Market): Market {
    this.ownRecords.next({ ...this.ownRecords.value, [String(marketId)]: store });
    return store;
  }

  /** Who has chosen no store yet, or whose store is gone, gets the one that stands for everybody without a choice. */
  private async readFavorite(document: string): Promise<FavoriteMarket> {
    const url = `${settings.apiUrl}/api/insights/market-default/users/`;
    const ask = async (by: string) => favoriteOf(await this.http.ask(url, { document: by }, favoriteHeaders));
    try {
      return await ask(document);
    } catch (reason) {
      const { status, isFinal } = failureOf(reason);
      const isOdd = status === 0; // the answer names no store
      if (!isFinal && !isOdd) throw reason;
      return { ...(await ask(documentDigits())), document };
    }
  }

  // No screen calls what follows: the store's category, which a push message sets and nothing reads.

  private readonly category = new BehaviorSubject('');
  /** The same stores, for readers of their `category_id`. */
  readonly categoryId$ = this.marketChanged;

  setCategoryMarket(categoryId: string): void {
    this.category.next(categoryId);
  }
}

function keptCategoriesOf(kept: unknown): MarketCategories {
  const categories = recordOf<MarketCategories>(kept, 'cityCode');
  return { ...categories, market: marketCategoriesOf(categories.market) };
}

function favoriteOf(answer: unknown): FavoriteMarket {
  const favorite = recordOf<FavoriteMarket>(answer);
  return { ...favorite, market: marketOf(favorite.market) };
}
