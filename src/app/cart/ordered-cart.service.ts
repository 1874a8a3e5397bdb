import { Injectable } from '@angular/core';
import { ToastService } from '../shell/core/toast.service';
import { CartService } from './cart.service';

/** For a cart that was on the screen and is no longer open. */
@Injectable({ providedIn: 'root' })
export class OrderedCartService {
  /** The cart of which the customer has just heard. Several of his taps may wait for the same answer. */
  private told?: { cartId: number; at: number };

  constructor(
    private readonly cartService: CartService,
    private readonly toast: ToastService,
  ) {}

  /** Whether the cart has become an order, as on another phone. The customer is told then. */
  async tellIfOrdered(cartId: number): Promise<boolean> {
    const hasHeard = () => this.told?.cartId === cartId && performance.now() - this.told.at < 5000;
    if (hasHeard()) return true;
    const isOrdered = await this.cartService.isOrdered(cartId);
    if (isOrdered && !hasHeard()) {
      this.told = { cartId, at: performance.now() };
      void this.toast.customToast('primaryToast', 'Seu carrinho anterior já virou um pedido.');
    }
    return isOrdered;
  }
}
