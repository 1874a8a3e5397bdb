import { Injectable, signal } from '@angular/core';
import { CartChangesService } from '../cart/cart-changes.service';
import type { CartAddition, CartProductEntry, DistributionCenterOffer } from '../cart/cart.model';
import { CartService } from '../cart/cart.service';
import { productLine } from '../cart/change-subject';
import type { Buyer } from '../markets/buyer';
import type { ProductId } from '../products/product.model';
import { startQuantity } from '../products/quantity-rules';
import { logFailure } from '../shell/core/log-failure';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { waitedFor } from '../shell/core/waited-for';
import { ProductPurchase } from './product-purchase';

/**
 * Sells the customer more of a page's product than the store has. While the centre's offer is on the screen,
 * "Adicionar" adds that, too.
 */
@Injectable()
export class DistributionCenter {
  readonly distributionCenterProduct = this.purchase.untilNextProduct<DistributionCenterOffer>();
  readonly distributionCenterQuantity = signal(1);
  private readonly asking = oneAtATime();

  constructor(
    private readonly purchase: ProductPurchase,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
  ) {}

  /** Shows the centre's offer, if it has one. The page does well without, so a failure shows nothing. */
  checkDistributionCenterStock(): void {
    void this.asking.run(() => this.readOffer().catch(logFailure('Distribution centre')));
  }

  /** What the offer on the screen adds to the cart. Only the standard page names the model there. */
  entries(reference: ProductId | null): CartProductEntry[] {
    const offer = this.distributionCenterProduct();
    if (!offer) return [];
    const entry = { id: offer.id, quantity: this.distributionCenterQuantity(), additionals: [] };
    return [this.purchase.rules().place === 'standardPage' ? { ...entry, reference } : entry];
  }

  /** Adds the entries by themselves. Then the offer leaves the screen, so that another try doesn't add them again. */
  async add(buyer: Buyer, addition: Pick<CartAddition, 'products' | 'is_main'>): Promise<boolean> {
    const about = productLine(addition.products[0]);
    const send = () => this.cartService.add(buyer, addition);
    const isAdded = await this.cartChanges.once({ buyer, about }, addition, send);
    if (isAdded) this.distributionCenterProduct.set(undefined);
    return isAdded;
  }

  private async readOffer(): Promise<void> {
    const product = this.purchase.product();
    const { market } = this.purchase.buyer();
    const isFromCenter = product.is_from_distribution_center || market?.is_distribution_center;
    if (isFromCenter || market?.is_external_sale || this.distributionCenterProduct()) return;

    const offer = await waitedFor(this.cartService.getDistributionCenterStock(product));
    const isLate = this.purchase.product().id !== product.id || this.purchase.loading();
    const start = startQuantity(product, this.purchase.rules().place);
    if (isLate || offer.amount_in_stock < start) return;
    this.distributionCenterQuantity.set(start);
    this.distributionCenterProduct.set(offer);
  }
}
