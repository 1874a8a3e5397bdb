import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import type { Parameters } from '../device/http-transport.service';
import { StorageService } from '../device/storage.service';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import type { MarketId } from '../markets/market.model';
import { PriceVariationService } from '../products/price-variation.service';
import type { AdditionalService, ProductId } from '../products/product.model';
import { parseJSONResponse } from '../shell/core/http-failure';
import { HttpService } from '../shell/core/http.service';
import { logFailure } from '../shell/core/log-failure';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf, innerRecordsOf } from '../shell/core/records-of';
import { waitedFor } from '../shell/core/waited-for';
import { CartFailure } from './cart-failure';
import { cartOf, cartsOf, removedItemsOf, totalsOf } from './cart-of';
import { CartRequests } from './cart-requests';
import type {
  Cart,
  CartAddition,
  CartCheck,
  CartItem,
  CartLineUpdate,
  CartProductEntry,
  CartTotals,
  CartWrite,
} from './cart.model';
import { ShownCarts } from './shown-carts';

interface CartRead {
  /** Asks the server also when the phone has a copy, and keeps the answer in it. */
  force?: boolean;
  /** For the electronics store. */
  onlyMain?: boolean;
  /** Whose carts, where that was settled before: a salesperson may serve another customer by now. */
  buyer?: Buyer;
}

/** In milliseconds: how long a customer whose carts are known waits for them to be read again. */
const patience = 4000;

const cartsUrl = `${settings.apiUrl}/api/cart`;

/** Reads and changes the customer's carts. Whoever changes one does it in a turn of `CartChangesService`. */
@Injectable({ providedIn: 'root' })
export class CartService extends CartRequests {
  private readonly shown = new ShownCarts(this.visits);
  /** Of the buyer in the store on the screen. */
  readonly carts = this.shown.carts;
  /** What those add up to, from the answer to a change on. */
  readonly sums = this.shown.sums;
  /** 'behind' from a change until the read after it, 'unread' where the last read failed. */
  readonly cartsState = this.shown.state;
  /** `carts` after each read. */
  readonly wasPushItems = this.shown.read$;

  private readonly loading = new BehaviorSubject(false);

  /** For `takeWrites`. */
  private writes: CartWrite[] = [];

  constructor(
    http: HttpService,
    storage: StorageService,
    visits: VisitService,
    private readonly priceVariationService: PriceVariationService,
  ) {
    super(http, storage, visits);
  }

  // Reading

  /** Reads the buyer's carts in his store and publishes them. An answer that is out of date gives way to a newer. */
  async cartLoad(buyer = this.visits.buyer()): Promise<Cart[]> {
    const { market } = buyer;
    const read = this.readFor(buyer, market?.id ?? '', {
      force: true,
      onlyMain: market?.is_market_place_main,
    });
    return this.shown.follow(buyer.key, waitedFor(read), () => this.newestRead(buyer));
  }

  /** The carts of any buyer, as they were read last. Reads a signal. */
  cartsOf(buyer: Buyer): Cart[] {
    return this.shown.cartsOf(buyer);
  }

  /**
   * The buyer's carts as the server holds them: read again only where that may differ from the last read. Where no answer
   * comes, his last carts do, unless something was changed since.
   */
  async knownCarts(buyer: Buyer): Promise<Cart[]> {
    const read = this.newestRead(buyer);
    const known = () => this.shown.unchangedCarts(buyer.key);
    return known() ? waitedFor(read, patience).catch(() => known() ?? read) : read;
  }

  private newestRead(buyer: Buyer): Promise<Cart[]> {
    return this.shown.trustedRead(buyer.key) ?? this.cartLoad(buyer);
  }

  /** A store's carts: from the phone's copy when it has any, unless the server is asked for. */
  get(marketId: MarketId, read?: CartRead): Promise<Cart[]>;
  /** One cart, always from the server. */
  get(marketId: MarketId, read: CartRead & { cartId: number | string }): Promise<Cart>;
  async get(marketId: MarketId, read: CartRead & { cartId?: number | string } = {}): Promise<Cart | Cart[]> {
    if (!marketId) return [];
    if (read.cartId) return this.readOne(read.cartId, read);
    const buyer = read.buyer ?? this.visits.buyerAt(marketId);
    if (!read.force) {
      const known = await this.getCartsMarketFromStorage(marketId);
      if (known.length > 0) return known;
    }
    return this.readFor(buyer, marketId, read);
  }

  /** For a cart that is no longer open: an ordered one still has its lines, an emptied one has none or is gone. */
  async isOrdered(cartId: number): Promise<boolean> {
    const reading = this.http.get(`${cartsUrl}/${pathSegment(cartId)}`);
    const cart = foundRecordOf<Cart>(await waitedFor(orNothing(reading)));
    return innerRecordsOf(cart?.items).length > 0;
  }

  getUrl(marketId: MarketId, kind?: 'add' | 'delete' | 'clear'): string {
    const paths = { add: 'add-items', delete: 'delete-item/', clear: '' };
    return `${cartsUrl}/${kind ? paths[kind] : `market/${pathSegment(marketId)}`}`;
  }

  // Changing. What the server has accepted has succeeded, whatever becomes of the phone's copy.

  /** Adds units to the buyer's cart: sent twice, they are there twice. Fails with a `CartFailure`. */
  async add(
    buyer: Buyer,
    addition: Partial<CartAddition> & Pick<CartAddition, 'products'>,
  ): Promise<CartTotals | null> {
    const { market, user, cartDocument, lacksCustomer } = buyer;
    if (!market || !user || lacksCustomer) throw CartFailure.ofAdd();
    const totals = await this.addCombo({ market_id: market.id, document: cartDocument, ...addition });
    if (!totals) return null;
    this.shown.showAdded(buyer, totals);
    await this.keepOwnPrices(totals.cart_id, addition.products);
    return totals;
  }

  /** Sends an add as it is given. Answers null where the server names no totals. */
  async addCombo(addition: CartAddition): Promise<CartTotals | null> {
    const request = this.http.post<{ status?: number } | null>(
      this.getUrl(addition.market_id, 'add'),
      addition,
    );
    const answer = await this.changing(request, { added: addition.products }).catch((reason: unknown) => {
      throw CartFailure.ofAdd(reason);
    });
    if (answer?.status === 401 || answer?.status === 403) {
      this.http.redirectUnauthorized();
      throw CartFailure.ofAdd();
    }
    const totals = totalsOf(answer);
    if (totals) await this.addUpdateStorageCart(totals);
    return totals;
  }

  /** For an add whose answer got lost, but whose products are in these carts. */
  async keepPricesAdded(carts: Cart[], entries: CartProductEntry[]): Promise<void> {
    for (const { id: cartId, items } of carts) {
      const held = new Set(items.map(({ product }) => String(product.id)));
      await this.keepOwnPrices(
        cartId,
        entries.filter(({ id }) => held.has(String(id))),
      );
    }
  }

  /** What was sent since the last call, answered or not. */
  takeWrites(): CartWrite[] {
    return this.writes.splice(0);
  }

  /** Sets a line's quantity. Fails with a `CartFailure`. */
  async update(cartId: number, line: CartLineUpdate): Promise<CartTotals | null> {
    const request = this.http.patch(`${cartsUrl}/${cartId}`, line);
    const answer = await this.changing(request, { updated: line }).catch((reason: unknown) => {
      throw CartFailure.ofUpdate(reason);
    });
    const totals = totalsOf(answer);
    if (totals) await this.updateStorageCart(totals);
    return totals;
  }

  async clear(cartId: number): Promise<void> {
    await this.deleting(`${cartsUrl}/${cartId}`);
    await this.forget(cartId);
  }

  /** For a cart that is empty on the server. */
  async forget(cartId: number): Promise<void> {
    await Promise.all([
      this.updateDeleteItemStorageCart({
        detail: 'Cart deleted',
        cart_id: cartId,
        total_price: 0,
        total_items: 0,
      }),
      this.priceVariationService.removeCustomPriceProducsCart(cartId),
      this.priceVariationService.removeCustomPriceProducts(),
    ]);
  }

  async clearItem(cartId: number, lineId: number, productId?: ProductId): Promise<void> {
    const totals = totalsOf(await this.deleting(`${cartsUrl}/${cartId}/delete-item/${lineId}`));
    this.shown.dropLine(lineId);
    if (totals) await this.updateDeleteItemStorageCart(totals);
    if (productId) await this.priceVariationService.removeCustomPriceProductCartItem(cartId, productId);
  }

  /** The order of this cart was refused, perhaps since a product has run short: only a check can mend that. */
  needsCheck(cartId: number): boolean {
    return this.refusedCarts.has(cartId);
  }

  /** The server checks prices and stock again, and changes the cart where it must. */
  async validateCart(cartId: number): Promise<CartCheck> {
    const check = await this.changing(this.http.patch<CartCheck>(`${cartsUrl}/${cartId}/update`));
    this.refusedCarts.delete(cartId);
    return {
      updated: check.updated,
      cart: await this.showChanged(check.cart),
      updated_items: innerRecordsOf(check.updated_items, ({ item }) => !!item),
      removed_items: removedItemsOf(check.removed_items),
    };
  }

  /** A seller's prices fall back to the catalogue's, and campaigns are read again. */
  async refreshCart(cartId: number): Promise<Cart> {
    const answer = await this.changing(this.http.post(`${cartsUrl}/${cartId}/update-campaigns`));
    await this.priceVariationService.removeCustomPriceProducsCart(cartId);
    await this.priceVariationService.removeCustomPriceProducts();
    return this.showChanged(answer);
  }

  /** For a cart that is gone, or has become an order. */
  override removeCartFromStorage(cartId: number | string): Promise<Cart[]> {
    this.shown.dropCart(cartId);
    return super.removeCartFromStorage(cartId);
  }

  /** After a change whose answer doesn't tell what has become of the buyer's carts: they are no longer as before it. */
  expectChange(buyer: Buyer, before: Cart[]): void {
    this.shown.expectChange(buyer, before);
  }

  /** For each request that may change a cart: answered or not, it ends the trust in all that was read before. */
  changing<T>(request: Promise<T>, write: CartWrite = {}): Promise<T> {
    // Noted before the answer, which may get lost although the server has carried it out.
    this.writes.push(write);
    return request.finally(() => this.fallBehind());
  }

  protected fallBehind(): void {
    this.shown.fallBehind();
  }

  protected whileLoading<T>(request: Promise<T>): Promise<T> {
    this.loading.next(true);
    return request.finally(() => this.loading.next(false));
  }

  protected get ownMarketId(): MarketId {
    return this.currentMarket.value ?? '';
  }

  /** The server takes a line's price from the last add: one without a seller's price takes his former one away. */
  private async keepOwnPrices(cartId: number, entries: CartProductEntry[]): Promise<void> {
    const prices = this.priceVariationService;
    for (const { price, ...entry } of entries) {
      if (price && !entry.bxcore_campaign_id)
        await prices.setCustomPriceProductCart(cartId, [{ ...entry, price }]);
      else if (prices.getCartItemByProductId(entry.id))
        await prices.removeCustomPriceProductCartItem(cartId, entry.id);
    }
  }

  private async readFor(buyer: Buyer, marketId: MarketId, read: CartRead): Promise<Cart[]> {
    if (!marketId || !buyer.user) return [];
    if (buyer.lacksCustomer) throw new Error('A salesperson reads carts before choosing a customer');
    const document = buyer.cartDocument;
    const parameters = { ...(document && { document }), ...mainOf(read) };
    const ask = async () => cartsOf(await orNothing(this.http.get(this.getUrl(marketId), parameters)));
    const carts = await this.shown.readAfterChanges(ask, buyer.key);
    if (read.force) void this.addCartsToStorage2(carts);
    return carts;
  }

  protected async readOne(cartId: number | string, read: CartRead = {}): Promise<Cart> {
    const ask = async () => [cartOf(await this.http.get(`${cartsUrl}/${pathSegment(cartId)}`, mainOf(read)))];
    const [cart] = await this.shown.readAfterChanges(ask);
    if (read.force) void this.addCartsToStorage2([cart]);
    return cart;
  }

  private async deleting(url: string, params?: Parameters): Promise<unknown> {
    const request = this.changing(this.http.delete(url, params));
    const { data } = await this.whileLoading(request);
    return parseJSONResponse(data);
  }

  private async showChanged(answer: unknown): Promise<Cart> {
    const cart = cartOf(answer);
    this.shown.showCart(cart);
    await this.updateStorageCart({
      cart_id: cart.id,
      total_price: cart.total_price,
      total_items: cart.total_items_count,
    });
    return cart;
  }

  protected override updateStorageCart(totals: CartTotals): Promise<boolean> {
    this.shown.showTotals(totals);
    return super.updateStorageCart(totals);
  }

  // No screen calls what follows: news beside `carts`, a store of its own, and other ways to read and delete.

  /** `carts` after each read; null for none. */
  readonly wasGetted = this.shown.readOrNull$;
  /** While something is being deleted or ordered. */
  readonly isLoading = this.loading.asObservable();

  private readonly currentMarket = new BehaviorSubject<MarketId | null>(null);
  /** The store of `getCartItem`. */
  readonly market = this.currentMarket.asObservable();

  setCurrentMarket(marketId: MarketId | null): void {
    this.currentMarket.next(marketId);
  }

  /** All lines in the store of `setCurrentMarket`; those of a distribution centre name the cart's store. */
  async getCartItem(): Promise<CartItem[]> {
    const carts = await this.get(this.ownMarketId, { force: true });
    return carts.flatMap(({ items, distribution_center, market }) => {
      if (!distribution_center || !market) return items;
      return items.map((line) => ({ ...line, product: { ...line.product, market: market.id } }));
    });
  }

  /** As `getDataApi`, unless the phone's copy has the answer. */
  async getDataCache(marketId: MarketId, cartId?: number): Promise<Cart | Cart[]> {
    if (cartId) {
      const carts = await this.getCartsFromStorage();
      return carts?.find(({ id }) => id === cartId) ?? this.getDataApi(marketId, cartId);
    }
    const carts = await this.getCartsMarketFromStorage(marketId);
    return carts.length > 0 ? carts : this.getDataApi(marketId);
  }

  /** A store's carts or one of them, under the user's own document whomever he buys for. */
  async getDataApi(marketId: MarketId, cartId?: number, { store = true } = {}): Promise<Cart | Cart[]> {
    if (!marketId) return [];
    if (cartId) {
      const cart = await this.readOne(cartId);
      if (store) await this.addCartsToStorage([cart]);
      return cart;
    }
    const carts = cartsOf(await orNothing(this.http.get(this.getUrl(marketId))));
    if (store) await this.addCartsToStorage(carts);
    return carts;
  }

  /** Removes a line without naming its cart. */
  async delete(marketId: MarketId, { id }: Pick<CartItem, 'id'>): Promise<void> {
    await this.deleting(`${this.getUrl(marketId, 'delete')}${id}/`, { item: id });
    this.get(marketId).catch(logFailure('Carts'));
  }

  async deleteAdditional(marketId: MarketId, { id }: Pick<AdditionalService, 'id'>): Promise<void> {
    await this.deleting(`${settings.apiUrl}/market/${pathSegment(marketId)}/cart/additional/`, { id });
  }
}

function mainOf({ onlyMain }: CartRead): Parameters {
  return onlyMain ? { only_main: 'true' } : {};
}
