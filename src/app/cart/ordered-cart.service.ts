import { Injectable } from '@angular/core';
import { ToastService } from '../shell/core/toast.service';
import { CartService } from './cart.service';

/** For a cart that was on the screen and is no longer open. */
@Injectable({ providedIn: 'root' })
export class OrderedCartService {
  /** The last cart of which the customer has heard. Taps on several of its lines ask one after the other. */
  private told?: number;

  constructor(
    private readonly cartService: CartService,
    private readonly toast: ToastService,
  ) {}

  /** Whether the cart has become an order, as on another phone. The customer is told then. */
  async tellIfOrdered(cartId: number): Promise<boolean> {
    const isOrdered = this.told === cartId || (await this.cartService.isOrdered(cartId));
    if (isOrdered && this.told !== cartId) {
      this.told = cartId;
      void this.toast.customToast('primaryToast', 'Seu carrinho anterior já virou um pedido.');
    }
    return isOrdered;
  }
}
