import { Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { CartService } from '../cart/cart.service';
import type { Market, MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { VisitService } from '../markets/visit.service';
import { type Front, frontRoute } from '../markets/wholesale';
import { logFailure } from '../shell/core/log-failure';
import { waitedFor } from '../shell/core/waited-for';

/** The store of one page of shelves, which lists this class among its `providers`. */
@Injectable()
export class StoreOfPage {
  private readonly store = signal<Market | null>(null);
  private readonly unread = signal(false);
  private id: MarketId = '';
  private front?: Front;

  /** Null while a page that was opened by its address reads its store. */
  readonly market = this.store.asReadonly();
  readonly failed = this.unread.asReadonly();

  constructor(
    private readonly visits: VisitService,
    private readonly marketService: MarketService,
    private readonly cartService: CartService,
    private readonly router: Router,
  ) {}

  /** Whoever opens a page has entered its store. A reload and the browser's history have not. */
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

  /** Lays the server's record over the opener's, which shows meanwhile and stays when the server fails. */
  async complete(): Promise<void> {
    const known = this.store();
    const market = known?.online_sell && (await this.detailOf(known.id));
    if (!market) return;
    this.store.set(market);
    const choosingCarts = ['is_salesforce_flow', 'is_market_place_main'] as const;
    if (choosingCarts.some((flag) => !market[flag] !== !known[flag])) this.cartLoad();
  }

  /** Each time the page comes on top: its visit holds again by then, unless somebody has signed in meanwhile. */
  enter(): void {
    if (!this.store()) return;
    if (this.visits.isIn(this.id)) this.cartLoad();
    else void this.read();
  }

  /** An address may name the front at which this customer doesn't buy. */
  private show(market: Market): void {
    const way = frontRoute(this.id, market);
    if (this.front && this.front !== way[1]) void this.router.navigate(way, { replaceUrl: true });
    else this.store.set(market);
  }

  private cartLoad(): void {
    this.cartService.cartLoad().catch(logFailure('Carts'));
  }

  private detailOf(id: MarketId): Promise<Market | undefined> {
    return waitedFor(this.visits.complete(id)).catch(logFailure('Store'));
  }
}
