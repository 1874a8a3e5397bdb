import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import { UserService } from '../account/user.service';
import { StorageService } from '../device/storage.service';
import type { MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { HttpService } from '../shell/core/http.service';
import { PersonalDataService } from '../shell/core/personal-data.service';
import type { Cart, CartChange } from './cart.model';

const copyKey = 'currentCarts';

/** The only way to the customer's carts. They live on the server; the phone keeps a copy of those it knows. */
@Injectable({ providedIn: 'root' })
export class CartService {
  /** A store's carts, published by the page that read them. */
  readonly getCart = new BehaviorSubject<Cart[] | null>(null);
  readonly wasGetted = this.getCart.asObservable();

  private readonly totalChange = new BehaviorSubject<CartChange>('');
  readonly wasTotalChanged = this.totalChange.asObservable();

  /** Grows when somebody leaves: carts that arrive later are not kept. */
  private departures = 0;

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => {
      this.departures++;
      this.getCart.next(null);
      this.totalChange.next('');
    });
  }

  /** A store's carts: from the phone's copy when it has any, unless `force` asks the server. */
  get(
    marketId: MarketId,
    cartId?: null,
    force?: boolean,
    sellerFlow?: boolean,
    onlyMain?: boolean,
    document?: string,
  ): Promise<Cart[]>;
  /** One cart, always from the server. */
  get(
    marketId: MarketId,
    cartId: number,
    force?: boolean,
    sellerFlow?: boolean,
    onlyMain?: boolean,
  ): Promise<Cart>;
  async get(
    marketId: MarketId,
    cartId?: number | null,
    force = false,
    sellerFlow = false,
    onlyMain = false,
    document?: string,
  ): Promise<Cart | Cart[]> {
    if (!marketId) return [];
    const known = await this.getCartsMarketFromStorage(marketId);
    if (!cartId && !force && known.length > 0) return known;

    const { departures } = this;
    const params: Record<string, string> = {};
    const buyer = cartId ? undefined : await this.buyerDocument(sellerFlow, document);
    if (buyer) params['document'] = buyer;
    if (onlyMain) params['only_main'] = 'true';
    const path = cartId ? `/api/cart/${cartId}` : `/api/cart/market/${marketId}`;
    const answer = await this.http.get<Cart | Cart[]>(settings.apiUrl + path, params);

    if (force && departures === this.departures) {
      // The copy only saves later reads: the page has its carts even when the phone can't keep them.
      void this.addCartsToStorage2([answer].flat()).catch(() => undefined);
    }
    return answer;
  }

  private async getCartsMarketFromStorage(marketId: MarketId): Promise<Cart[]> {
    const carts = (await this.storage.get<Cart[]>(copyKey)) ?? [];
    return carts.filter((cart) => String(cart.market_id) === String(marketId));
  }

  /** Adds carts to the phone's copy when it holds none of them. */
  private async addCartsToStorage2(carts: Cart[]): Promise<void> {
    const known = (await this.storage.get<Cart[]>(copyKey)) ?? [];
    const ids = new Set(known.map(({ id }) => id));
    if (!carts.some(({ id }) => ids.has(id))) await this.storage.set(copyKey, [...known, ...carts]);
  }

  /** For whom the carts are: a salesperson's customer, the company that somebody buys for, or who is asked for. */
  private async buyerDocument(sellerFlow: boolean, document?: string): Promise<string | undefined> {
    const profile = await this.userService.getUserExternalProfileStorage();
    if (sellerFlow && profile?.is_seller) {
      const customer = await this.userService.getCustomerStorage();
      if (!customer) throw new Error('a salesperson reads carts before choosing a customer');
      return customer.document;
    }
    if (await this.marketService.getStorageVendaAvulsa()) return profile?.seller?.document;
    const own = (await this.userService.getCurrentUser())?.external_sale_profile;
    return own?.is_customer ? own.document : document;
  }
}
