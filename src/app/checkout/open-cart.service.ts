import { Injectable } from '@angular/core';
import { CartChangesService } from '../cart/cart-changes.service';
import type { Cart } from '../cart/cart.model';
import { CartService } from '../cart/cart.service';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';

/** From a checkout's address. */
export interface CartAddress {
  marketId: string;
  cartId: string;
}

/** Finds the cart that a checkout's address names, and who buys it. */
@Injectable({ providedIn: 'root' })
export class OpenCartService {
  constructor(
    private readonly visits: VisitService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
  ) {}

  /** An app that starts on a checkout knows who buys where only once it has the store. */
  async buyerAt(marketId: string): Promise<Buyer> {
    if (!this.visits.isIn(marketId)) await this.visits.complete(marketId);
    return this.visits.buyerAt(marketId);
  }

  /**
   * Null once the cart has become an order, or was emptied. Found in the list of open carts: asked by its id, an ordered
   * one, or another customer's, would look open.
   */
  async find({ marketId, cartId }: CartAddress): Promise<Cart | null> {
    // What the customer has changed in the store may still be on its way into the cart.
    await this.cartChanges.settled();
    const carts = await this.cartService.cartLoad(await this.visits.cartBuyerAt(marketId));
    const cart = carts.find(({ id }) => String(id) === cartId);
    if (!cart) void this.cartService.removeCartFromStorage(cartId);
    return cart ?? null;
  }
}

/** Tells whether fees and instalments have to be asked for again: a coupon changes none. */
export function goodsIn({ id, total_price, total_additionals, total_weight }: Cart): string {
  return [id, total_price, total_additionals, total_weight].join();
}
