import { Injectable } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import { listPrice } from '../products/current-price';
import type { Product } from '../products/product.model';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { roundMoney } from '../shell/widgets/money';
import { CartChangesService, type CartWish, type Send } from './cart-changes.service';
import { quote, type Terms } from './quote';

/** For the screens that add products to a cart. */
@Injectable({ providedIn: 'root' })
export class AddingService {
  constructor(
    private readonly cartChanges: CartChangesService,
    private readonly loading: LoadingService,
    private readonly modalController: ModalController,
  ) {}

  /**
   * The ids of the services that the customer takes with so many of a product; undefined when he leaves the question.
   * A service is charged for each unit, so the question names what one unit of these costs.
   */
  async askServices(
    product: Product,
    quantity: number,
    buyer: Buyer,
    terms?: Terms,
  ): Promise<number[] | undefined> {
    if (product.additionals.length === 0) return [];
    const { units, toPay } = quote(product, Math.max(1, quantity), buyer, terms);
    const price = roundMoney(toPay / units);
    const ordinary = listPrice(product, buyer);
    const priced = price < ordinary ? { price: ordinary, low_price: price } : { price, low_price: null };
    const { ProductAdditionalModal } =
      await import('../products/product-additional/product-additional.modal');
    return ProductAdditionalModal.open(this.modalController, { ...product, ...priced });
  }

  /**
   * Adds `contents` while an overlay covers the screen. The overlay ends when it has lasted too long, but this call
   * only once the outcome is known: until then the button stays locked, or another tap would add the same again.
   */
  async add(wish: CartWish, contents: unknown, send: Send, message: string): Promise<boolean> {
    const adding = this.cartChanges.once(wish, contents, send);
    await this.loading.untilAnswered(() => adding, message).catch(logFailure('Add to the cart'));
    return adding;
  }
}
