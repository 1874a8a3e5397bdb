import { DestroyRef, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { PhoneNumberVerificationService } from '../account/phone-number-verification.service';
import { CustomerChoiceService } from '../cart/customer-choice.service';
import { HapticsService } from '../device/haptics.service';
import { AlgoliaService } from '../products/algolia.service';
import { getTypeUnitsProduct } from '../products/get-type-units-product';
import { productEvent } from '../products/product-event';
import { capQuantity, capTexts, wholesaleMinimumOf } from '../products/quantity-rules';
import { FirebaseService } from '../shell/core/firebase.service';
import { logFailure } from '../shell/core/log-failure';
import { pageOfTap } from '../shell/core/page-of-tap';
import { ToastService } from '../shell/core/toast.service';
import { DistributionCenter } from './distribution-center';
import type { PageRules } from './page-rules';
import { type PageRequests, type Order, ProductOrderService } from './product-order.service';
import { ProductPurchase } from './product-purchase';
import type { WayOut } from './way-out';

const stockText = 'Ops! Você atingiu o estoque máximo desta loja.';

/** What the customer does on a product page: he comes, meets the bounds of the counter, adds, and leaves. */
@Injectable()
export class ProductActions {
  private hasLeft = false;

  constructor(
    private readonly purchase: ProductPurchase,
    private readonly center: DistributionCenter,
    private readonly orders: ProductOrderService,
    private readonly phoneVerification: PhoneNumberVerificationService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly algolia: AlgoliaService,
    private readonly firebaseService: FirebaseService,
    private readonly taptic: HapticsService,
    private readonly toast: ToastService,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly page: DestroyRef,
  ) {}

  /** When the page is made and whenever it comes to the top: Ionic keeps one page for an address. */
  enter(rules: PageRules): void {
    this.hasLeft = false;
    this.purchase.enter(rules);
  }

  onMaxQuantity(reached: boolean): void {
    if (!reached) return;
    this.tell(stockText);
    this.center.checkDistributionCenterStock();
  }

  onOrderPurchaseLimit(reached: boolean): void {
    if (reached) this.tell(capTexts.limit);
  }

  onCheckWholesaleQuantity(quantity: number): void {
    const product = this.purchase.product();
    const isTooLittle = quantity < product.wholesale_quantity;
    if (!isTooLittle) return;
    const mostToBeHad = capQuantity(product, Infinity, this.purchase.bounds()).quantity;
    if (mostToBeHad === 0) return this.onMaxQuantity(true);
    const minimum = `${product.wholesale_quantity} ${getTypeUnitsProduct(product)}`;
    const text = `A quantidade mínima para compra deste produto é de ${minimum}`;
    void this.toast.customToast('errorToast', text, 'top', 3000);
  }

  /** A failure is told by the queue of changes, and the page stays. */
  async addToCart({ leave, ...requests }: PageRequests & { leave: () => unknown }): Promise<void> {
    // A second tap, while the next page is slow to come.
    if (this.hasLeft) return;
    const isHere = pageOfTap(this.router);
    const order = this.purchase.order();
    const { product, quantity } = order;
    await this.purchase.adding.run(async () => {
      this.taptic.notification('success');
      if (!this.isComplete(order)) return;

      this.purchase.ordered.set(order);
      const isSent = await this.sendOrder(order, requests);
      const isShown = this.purchase.product().id === product.id;
      if (!isSent) {
        if (isShown) this.purchase.ordered.set(undefined);
        return;
      }
      if (this.purchase.rules().searchEvent === 'conversion')
        this.algolia
          .sendEvent('conversion', 'eventNameProductIntoCart', [product.id])
          .catch(logFailure('Search event'));
      void this.firebaseService.registerFirebaseEvent('add_to_cart', productEvent(product, quantity));
      if (isHere() && isShown) leave();
    });
  }

  /** Once only: an add that ends after the customer has gone back takes him nowhere. */
  async leave(way?: WayOut): Promise<void> {
    if (this.hasLeft || this.page.destroyed) return;
    this.hasLeft = true;
    if (!way) return this.navController.back();
    const { commands, direction, queryParams } = way;
    this.hasLeft = await (direction === 'back'
      ? this.navController.navigateBack(commands)
      : this.navController.navigateForward(commands, { replaceUrl: true, queryParams }));
  }

  /** When something is missing, the customer is asked for it, or told why he can't have the quantity. */
  private isComplete({ buyer, product, quantity }: Order): boolean {
    if (!buyer.user?.phone_verified) {
      void this.phoneVerification.requestCodeValidation();
      return false;
    }
    if (this.customerChoice.asksFirst(buyer)) return false;
    if (quantity < 1 && !this.center.distributionCenterProduct()) {
      this.onMaxQuantity(true);
      return false;
    }
    if (quantity > 0 && quantity < wholesaleMinimumOf(product)) {
      this.onCheckWholesaleQuantity(quantity);
      return false;
    }
    return true;
  }

  private async sendOrder(order: Order, requests: PageRequests): Promise<boolean> {
    const fromCenter = this.center.entries(order.reference);
    const changesLine = order.isInCart && order.quantity > 0;
    if (!changesLine) return this.orders.add(order, requests, fromCenter);
    // When an answer is lost, the queue looks at the line, which tells nothing of the centre's goods: they go first.
    if (fromCenter.length > 0) {
      const isAdded = await this.center.add(order.buyer, { products: fromCenter, ...requests.addition });
      if (!isAdded) return false;
    }
    return this.orders.changeLine(order, requests);
  }

  private tell(text: string): void {
    void this.toast.customToast('primaryToast', text, 'top', 4000, true);
  }
}

/** For each product page, which has them to itself. */
export const purchaseProviders = [ProductPurchase, DistributionCenter, ProductActions];
