import { effect, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { UserService } from '../account/user.service';
import { CartService } from '../cart/cart.service';
import type { Buyer } from '../markets/buyer';
import { BuyerService } from '../markets/buyer.service';
import { CampaignPricesService, type CampaignProducts } from '../markets/campaign-prices.service';
import { CustomerCreditService } from '../markets/customer-credit.service';
import type { Market, MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { logFailure } from '../shell/core/log-failure';
import { waitedFor } from '../shell/core/waited-for';

/** The store of one page of shelves, which lists this class among its `providers`. */
@Injectable()
export class StoreVisit {
  private readonly store = signal<Market | null>(null);
  private readonly unread = signal(false);
  private id: MarketId = '';
  private campaignProducts: CampaignProducts | null = null;
  private buyer?: Buyer;

  /** Null while a page that was opened by its address reads its store. */
  readonly market = this.store.asReadonly();
  readonly failed = this.unread.asReadonly();

  constructor(
    private readonly marketService: MarketService,
    private readonly cartService: CartService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly userService: UserService,
    private readonly customerCredit: CustomerCreditService,
    private readonly router: Router,
    buyerService: BuyerService,
  ) {
    effect(() => {
      const [buyer, market] = [buyerService.buyer(), this.store()];
      if (market && isStore(buyer.market, market.id)) this.buyer = buyer;
    });
  }

  /** Whoever opens a page has made its store the current one. A reload and the browser's history have not. */
  start(id: MarketId | null): void {
    this.id = id ?? '';
    const current = this.marketService.currentMarket;
    const navigation = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    const ofAnotherVisit = navigation?.trigger === 'popstate' && !!id && !isStore(current, id);
    if (current && !ofAnotherVisit) this.store.set(current);
    else void this.read();
  }

  async read(): Promise<void> {
    if (!this.id) return void this.router.navigateByUrl('/tabs/menu', { replaceUrl: true });
    this.unread.set(false);
    const market = await this.detailOf(this.id);
    if (!market) return this.unread.set(true);
    this.store.set(market);
    // The customer may have gone on to another store meanwhile.
    if (isStore(this.marketService.currentMarket, market.id)) this.enter();
  }

  /** Lays the server's record over the opener's, which shows meanwhile and stays when the server fails. */
  async complete(): Promise<void> {
    const known = this.store();
    const market = known?.online_sell && (await this.detailOf(known.id));
    if (!market || !isStore(this.marketService.currentMarket, market.id)) return;
    this.store.set(market);
    // The cards follow the buyer's store, which has not heard of the detail yet.
    this.marketService.setMarket(market);
    const choosingCarts = ['is_salesforce_flow', 'is_market_place_main'] as const;
    if (choosingCarts.some((flag) => !market[flag] !== !known[flag])) this.cartLoad();
  }

  /** Each time the page comes on top: a push message may have led through another store. */
  enter(): void {
    const market = this.store();
    if (!market) return;
    if (!isStore(this.marketService.currentMarket, market.id)) this.resume(market);
    void this.campaignPrices.getStorageCampaignProducts().then((own) => (this.campaignProducts = own));
    this.cartLoad();
  }

  /** The other store ended this one's prices and customer. */
  private resume(market: Market): void {
    this.marketService.setMarket(market);
    void this.campaignPrices.setStorageCampaignProducts(this.campaignProducts ?? {});
    if (this.buyer?.singleSale) void this.marketService.setStorageVendaAvulsa();
    if (!this.buyer?.customer) return;
    this.userService.setCustomerStorage(this.buyer.customer);
    void this.customerCredit.getCustomerBalance(market, this.buyer.customer);
  }

  private cartLoad(): void {
    this.cartService.cartLoad().catch(logFailure('Carts'));
  }

  private detailOf(id: MarketId): Promise<Market | undefined> {
    return waitedFor(this.marketService.completeMarket(id)).catch(logFailure('Store'));
  }
}

function isStore(market: Market | null, id: MarketId): boolean {
  return String(market?.id) === String(id);
}
