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

/** A seller asks his own price, from whichever screen. */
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
   * Asks for the price, sends it to the given line or else to the one that is wanted of the product, and keeps it.
   * True when the price holds: screens then show it through `customPriceOf`. A price that the cart refuses is not kept.
   */
  async priceVariation(
    product: Product,
    line?: Pick<CartItem, 'id' | 'validation'>,
    wanted?: WantedLine,
  ): Promise<boolean> {
    const buyer = this.visits.buyer();
    if (!this.priceVariationService.haveVariablePrice(product, buyer)) return false;
    if (this.customerChoice.isDue(buyer)) return false;
    const { PriceVariationModal } = await import('../products/price-variation/price-variation.modal');
    const price = await PriceVariationModal.open(this.modalController, product);
    if (price === undefined) return false;

    // The update names the line's quantity too, so one that still waits goes first.
    void this.cartChanges.settled();
    let sentTo: { cartId: number; quantity: number } | undefined;
    const about = line ? cartLine(line) : productLine(product, wanted);
    const holds = await this.cartChanges.now({ buyer, about }, async (_buyer, carts) => {
      const candidates = carts.map((cart) => ({
        ...cart,
        items: cart.items.filter(({ id }) => !line || id === line.id),
      }));
      const found = lineOf(candidates, product, wanted);
      if (!found) return;
      const { id, quantity } = found.line;
      sentTo = { cartId: found.cart.id, quantity };
      await this.cartService.update(found.cart.id, {
        id,
        quantity,
        price,
        validation: (line ?? product).validation,
      });
    });
    if (!holds) return false;

    if (sentTo) {
      const sent = { id: product.id, quantity: sentTo.quantity, price };
      await this.priceVariationService.setCustomPriceProductCart(sentTo.cartId, [sent]);
    }
    // What he asks of this customer, he doesn't ask of one whom he serves by now.
    if (!line && this.visits.buyer().key === buyer.key)
      await this.priceVariationService.setCustomPriceProducts(product, price);
    return true;
  }
}
