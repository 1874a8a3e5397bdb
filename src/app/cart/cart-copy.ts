import { BehaviorSubject } from 'rxjs';
import type { StorageService } from '../device/storage.service';
import type { MarketId } from '../markets/market.model';
import { logFailure } from '../shell/core/log-failure';
import type { Cart, CartChange, CartTotals } from './cart.model';
import { cartsOf } from './cart-of';

/**
 * No screen reads what follows: all show `CartService.carts`. It is the phone's copy of the carts of all stores, with
 * what is told of its changes. It keeps their lines as they were first read, and only their totals up to date.
 */
export abstract class CartCopy {
  private readonly totalChange = new BehaviorSubject<CartChange>('');
  /** What the last change has made of its cart. */
  readonly wasTotalChanged = this.totalChange.asObservable();

  constructor(private readonly storage: StorageService) {}

  protected abstract readOne(cartId: number | string, read: { force: true }): Promise<Cart>;

  async getCartsFromStorage(): Promise<Cart[] | null> {
    const stored = await this.storage.get('currentCarts');
    return Array.isArray(stored) ? cartsOf(stored) : null;
  }

  async getCartsMarketFromStorage(marketId: MarketId): Promise<Cart[]> {
    const carts = (await this.getCartsFromStorage()) ?? [];
    return carts.filter((cart) => String(cart.market_id) === String(marketId));
  }

  /** Adds the carts, unless the copy holds any of them already. */
  async addCartsToStorage2(carts: Cart[]): Promise<void> {
    if (carts.length === 0) return;
    await this.change((known) =>
      carts.some((cart) => holds(known, cart.id)) ? known : [...known, ...carts],
    );
  }

  /** Adds the carts that are new. Of those that the copy holds already, the last one is renewed and moves to the end. */
  addCartsToStorage(carts: Cart[]): Promise<Cart[]> {
    return this.change((known) => {
      const added = carts.filter((cart) => !holds(known, cart.id));
      const renewed = carts.filter((cart) => holds(known, cart.id)).slice(-1);
      const kept = known.filter((cart) => !holds(renewed, cart.id));
      return [...kept, ...added, ...renewed];
    });
  }

  removeCartFromStorage(cartId: number | string): Promise<Cart[]> {
    return this.change((known) => known.filter(({ id }) => String(id) !== String(cartId)));
  }

  /** False when the copy doesn't hold that cart: then nobody is told. */
  protected async updateStorageCart(totals: CartTotals): Promise<boolean> {
    const isHeld = await this.keepTotals(totals);
    if (isHeld) this.totalChange.next(totals);
    return isHeld;
  }

  /** A cart that the copy lacks is read and told whole. Nobody waits for that. */
  protected async addUpdateStorageCart(totals: CartTotals): Promise<void> {
    if (await this.updateStorageCart(totals)) return;
    this.readOne(totals.cart_id, { force: true }).then(
      (cart) => this.totalChange.next(cart),
      logFailure('New cart'),
    );
  }

  protected async updateDeleteItemStorageCart(totals: CartTotals): Promise<void> {
    await this.updateStorageCart(totals);
    if (totals.detail !== 'Cart deleted') return;
    await this.removeCartFromStorage(totals.cart_id);
    this.totalChange.next('');
  }

  private async keepTotals({ cart_id, total_price, total_items }: CartTotals): Promise<boolean> {
    const carts = await this.change((known) =>
      known.map((cart) =>
        cart.id === cart_id ? { ...cart, total_price, total_items_count: total_items } : cart,
      ),
    );
    return holds(carts, cart_id);
  }

  private change(change: (known: Cart[]) => Cart[]): Promise<Cart[]> {
    return this.storage.update<Cart[]>('currentCarts', (stored) =>
      change(Array.isArray(stored) && stored.every((cart) => !!cart) ? stored : []),
    );
  }
}

function holds(carts: Cart[], cartId: number): boolean {
  return carts.some(({ id }) => id === cartId);
}
