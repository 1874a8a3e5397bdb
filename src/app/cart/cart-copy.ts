import type { StorageService } from '../device/storage.service';
import type { MarketId } from '../markets/market.model';
import type { Cart, CartTotals } from './cart.model';
import { cartsOf } from './cart-of';

/**
 * The phone's copy of the carts of all stores. It keeps their lines as they were first read, and only their totals
 * up to date. Screens reach it through `CartService`.
 */
export abstract class CartCopy {
  constructor(private readonly storage: StorageService) {}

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

  /** False when the copy doesn't hold that cart. */
  protected async keepTotals({ cart_id, total_price, total_items }: CartTotals): Promise<boolean> {
    const carts = await this.change((known) =>
      known.map((cart) =>
        cart.id === cart_id ? { ...cart, total_price, total_items_count: total_items } : cart,
      ),
    );
    return holds(carts, cart_id);
  }

  private change(change: (known: Cart[]) => Cart[]): Promise<Cart[]> {
    return this.storage.update<Cart[]>('currentCarts', (stored) =>
      change(Array.isArray(stored) ? stored.filter((cart) => !!cart) : []),
    );
  }
}

function holds(carts: Cart[], cartId: number): boolean {
  return carts.some(({ id }) => id === cartId);
}
