import { Injectable } from '@angular/core';
import { CartService } from '../../cart/cart.service';
import type { CheckoutRequest } from '../../cart/checkout-request.model';
import { pixPlacedText, PurchaseService } from '../../checkout/purchase.service';
import { PlatformService } from '../../device/platform.service';
import { StorageService } from '../../device/storage.service';
import { CheckoutVisit } from '../checkout-page/checkout-visit';
import type { CartPackage, PackagePayment } from '../electronics.model';
import { packageRequest } from '../package-rules';
import { CartPackages, type PackageState } from './cart-packages';
import { PaymentChoices } from './payment-choices';

interface PackageOrder {
  entry: CartPackage;
  request: CheckoutRequest;
}

/** Places each package of the cart as an order of its own. An order that is being sent outlives the page. */
@Injectable({ providedIn: 'root' })
export class PackagePayments {
  constructor(
    private readonly visit: CheckoutVisit,
    private readonly packages: CartPackages,
    private readonly paymentChoices: PaymentChoices,
    private readonly cartService: CartService,
    private readonly purchaseService: PurchaseService,
    private readonly platform: PlatformService,
    private readonly storage: StorageService,
  ) {}

  async open(): Promise<void> {
    await Promise.all([this.packages.open(), this.paymentChoices.open()]);
  }

  updatePayments({ id }: CartPackage, payments: PackagePayment | undefined): void {
    this.packages.change(id, { payments });
  }

  /** True once the package is an order. Otherwise its state says why not. */
  async doCheckout({ id }: CartPackage): Promise<boolean> {
    const cartId = this.visit.cartId() ?? '';
    let order = this.orderOf(id);
    if (!order || this.stateOf(id) === 'sending') return false;

    this.packages.mark(id, 'sending');
    const { outcome } = await this.purchaseService.place({
      cartId: id,
      showsWait: true,
      placedText: order.entry.payments?.type === 'pix' ? pixPlacedText : undefined,
      amounts: this.packages.amountsOf(id),
      send: () => {
        // The amounts may have been read again since the tap.
        order = this.orderOf(id) ?? order;
        return this.cartService.checkout(order!.request);
      },
      isOpen: async () => (await this.packages.openPackages(cartId)).some((other) => other.id === id),
      find: () => this.purchaseService.findOrder(id, { answerOf: (placed) => placed.id }),
      cleanUp: [
        (orderId) => this.packages.finish(order!.entry, orderId),
        () => this.storage.remove('vudureAddress'),
        () => this.packages.dropCartIfLast(cartId, id),
      ],
    });
    switch (outcome) {
      case 'placed':
        this.packages.mark(id, undefined);
        break;
      case 'failed':
        this.packages.mark(id, 'refused');
        break;
      case 'told':
        // Its offers may have failed meanwhile, and then it stays marked as unoffered.
        if (this.stateOf(id) === 'sending') this.packages.mark(id, undefined);
        break;
      default:
        this.packages.mark(id, 'unknown');
    }
    return outcome === 'placed';
  }

  private stateOf(id: number): PackageState | undefined {
    return this.packages.states()[id];
  }

  /** Undefined while the package can't be paid. */
  private orderOf(id: number): PackageOrder | undefined {
    const entry = this.packages.withId(id);
    const address = this.visit.chooseAddress();
    const request = entry && address && packageRequest(entry, address.id, this.platform.isIos ? 2 : 1);
    return request && { entry, request };
  }
}
