import { Injectable } from '@angular/core';
import { electronicsEntry, electronicsUpdate } from '../../cart/cart-entries';
import { CartFailure } from '../../cart/cart-failure';
import type { Cart, CartItem } from '../../cart/cart.model';
import type { Model } from '../../product-pages/parts/select-custom.component';
import type { PageRequests } from '../../product-pages/product-order.service';
import type { ProductId } from '../../products/product.model';
import { ProductService } from '../../products/product.service';
import { waitedFor } from '../../shell/core/waited-for';
import type { ChosenOffer } from '../electronics.model';
import { holdsOffer } from '../offer-rules';
import { OffersService } from '../offers.service';

/** Has the cart buy a product from the store whose offer the customer has chosen. */
@Injectable({ providedIn: 'root' })
export class OfferRequestsService {
  constructor(
    private readonly offersService: OffersService,
    private readonly productService: ProductService,
  ) {}

  requestsFor(offer: ChosenOffer, model?: Model): PageRequests {
    return {
      entry: async (product, choice) => {
        const reference = await this.modelAtStore(offer, model);
        return electronicsEntry(product, { ...choice, reference }, offer);
      },
      addition: { is_main: true },
      choice: offer,
      beforeUpdate: (cart, line) => this.swapOffer(cart, line, offer),
      update: (product, line, quantity) => electronicsUpdate(product, line, quantity, offer.delivery_type),
    };
  }

  /** An update leaves the line with the store that it has, which needn't be the one that the customer has chosen. */
  private async swapOffer(cart: Cart, line: CartItem, offer: ChosenOffer): Promise<void> {
    if (holdsOffer(line, offer)) return;
    await this.offersService.replaceBy(cart.id, line.id, offer).catch((reason: unknown) => {
      throw CartFailure.ofUpdate(reason);
    });
  }

  /** Each store has its own ids for the models. Where the chosen one isn't found, nothing is added in its place. */
  private async modelAtStore(offer: ChosenOffer, model?: Model): Promise<ProductId | undefined> {
    if (!model?.reference_description) return undefined;
    const offered = await waitedFor(this.productService.getProductDetail(offer.id)).catch(() => undefined);
    const same = offered?.references.find(
      (other) => other.reference_description === model.reference_description,
    );
    if (!same) throw CartFailure.ofAdd();
    return same.id;
  }
}
