import { Injectable } from '@angular/core';
import { VisitService } from '../markets/visit.service';
import { PriceVariationService } from '../products/price-variation.service';
import type { Product } from '../products/product.model';
import { ModalController } from '../shell/core/modal-controller';
import { CartChangesService } from './cart-changes.service';
import type { CartItem } from './cart.model';
import { CartService } from './cart.service';
import { cartLine, productLine } from './change-subject';
import { CustomerChoiceService } from './customer-choice.service';
import { lineOf, type WantedLine } from './line-of';

/** Lets a seller set his own price for a product, from whichever screen. */
@Injectable({ providedIn: 'root' })
export class SellerPriceService {
  constructor(
    private readonly visits: VisitService,
    private readonly priceVariationService: PriceVariationService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly modalController: ModalController,
  ) {}

  /**
   * Asks for the price and sends it to `line`, else to the line that `lineOf` finds for the product. A product that is
   * in no cart yet keeps the price until it is added. True when `customPriceOf` shows the price from now on; false when
   * the seller gave none or the server refused it.
   */
  async priceVariation(
    product: Product,
    line?: Pick<CartItem, 'id' | 'validation'>,
    wanted?: WantedLine,
  ): Promise<boolean> {
    const buyer = this.visits.buyer();
    if (!this.priceVariationService.haveVariablePrice(product, buyer)) return false;
    if (this.customerChoice.asksFirst(buyer)) return false;
    const { PriceVariationModal } = await import('../products/price-variation/price-variation.modal');
    const price = await PriceVariationModal.open(this.modalController, product);
    if (price === undefined) return false;

    // The update names the line's quantity too, so a quantity that still waits is sent first.
    void this.cartChanges.settled();
    let sentTo: { cartId: number; quantity: number } | undefined;
    const about = line ? cartLine(line) : productLine(product, wanted);
    const isAccepted = await this.cartChanges.now({ buyer, about }, async (carts) => {
      sentTo = undefined;
      const found = lineOf(carts, product, line ? { lineId: line.id } : wanted);
      if (!found || (line && found.line.id !== line.id)) return;
      const { id, quantity } = found.line;
      sentTo = { cartId: found.cart.id, quantity };
      await this.cartService.update(found.cart.id, {
        id,
        quantity,
        price,
        validation: (line ?? product).validation,
      });
    });
    if (!isAccepted) return false;

    if (sentTo) {
      const sent = { id: product.id, quantity: sentTo.quantity, price };
      await this.priceVariationService.setCustomPriceProductCart(sentTo.cartId, [sent]);
    }
    // By now the seller may serve another customer, to whom this price doesn't apply.
    if (!line && this.visits.buyer().key === buyer.key)
      await this.priceVariationService.setCustomPriceProducts(product, price);
    return true;
  }
}
