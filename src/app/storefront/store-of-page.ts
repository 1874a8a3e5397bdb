import { computed, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { CartService } from '../cart/cart.service';
import type { Market, MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { sellingTerms } from '../markets/selling-terms';
import { VisitService } from '../markets/visit.service';
import { type Front, frontRoute } from '../markets/wholesale';
import { isOld } from '../shell/core/is-old';
import { logFailure } from '../shell/core/log-failure';
import { waitedFor } from '../shell/core/waited-for';

/** The store of one page of shelves, which lists this class among its `providers`. */
@Injectable()
export class StoreOfPage {
  private readonly store = signal<Market | null>(null);
  private readonly unread = signal(false);
  private id: MarketId = '';
  private front?: Front;
  private readAt = 0;

  /** Null while the store is read: after a reload, or where what led to it told too little. */
  readonly market = this.store.asReadonly();
  /** What can be shown of the store until then: perhaps its name and picture. */
  readonly known = computed(() => this.store() ?? this.visits.storeAt(this.id));
  readonly failed = this.unread.asReadonly();

  constructor(
    private readonly visits: VisitService,
    private readonly marketService: MarketService,
    private readonly cartService: CartService,
    private readonly router: Router,
  ) {}

  /** Who taps his way to a page has mostly entered its store already. Else the store has yet to be read. */
  start(id: MarketId | null, front?: Front): void {
    const current = this.marketService.currentMarket;
    this.id = id ?? current?.id ?? '';
    this.front = front;
    if (current && this.visits.isIn(this.id)) this.show(current);
    else void this.read();
  }

  async read(): Promise<void> {
    if (!this.id) return void this.router.navigateByUrl('/tabs/menu', { replaceUrl: true });
    this.unread.set(false);
    const market = await this.detailOf(this.id);
    if (!market) return this.unread.set(true);
    this.show(market);
    // The customer may be in another store by now.
    if (this.visits.isIn(this.id)) this.cartLoad();
  }

  /** Reads the store in full. Until that is done, and where it fails, the record that the page began with stays. */
  async complete(): Promise<void> {
    const known = this.store();
    if (!known) return;
    const market = await this.detailOf(known.id);
    if (!market) return;
    this.store.set(market);
    const hasSameCarts =
      sellingTerms(market) === sellingTerms(known) &&
      !!market.is_market_place_main === !!known.is_market_place_main;
    if (!hasSameCarts) this.cartLoad();
  }

  /** After a while away, the store as it is by now: its next delivery may be on another day. */
  async renew(): Promise<void> {
    if (isOld(this.readAt)) await this.complete();
  }

  /** Each time the page comes on top: its visit holds again by then, unless somebody has signed in meanwhile. */
  enter(): void {
    if (!this.store()) return;
    if (this.visits.isIn(this.id)) this.cartLoad();
    else void this.read();
  }

  /** A store has two fronts. When the address names the one that isn't this customer's, he is led to his own. */
  private show(market: Market): void {
    const route = frontRoute(this.id, market);
    const [, front] = route;
    if (this.front && this.front !== front) void this.router.navigate(route, { replaceUrl: true });
    else this.store.set(market);
  }

  private cartLoad(): void {
    this.cartService.cartLoad().catch(logFailure('Carts'));
  }

  private async detailOf(id: MarketId): Promise<Market | undefined> {
    const market = await waitedFor(this.visits.complete(id)).catch(logFailure('Store'));
    if (market) this.readAt = Date.now();
    return market;
  }
}
