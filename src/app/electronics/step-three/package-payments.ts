import { Injectable } from '@angular/core';
import { CartService } from '../../cart/cart.service';
import type { CheckoutRequest } from '../../cart/checkout-request.model';
import { type Confirmation, goodsSaid } from '../../checkout/confirmation';
import { pixPlacedText } from '../../checkout/purchase-texts';
import { PurchaseService } from '../../checkout/purchase.service';
import { PlatformService } from '../../device/platform.service';
import { StorageService } from '../../device/storage.service';
import { ToastService, untilClosed } from '../../shell/core/toast.service';
import { addressLine } from '../address-line';
import { CheckoutDoverService } from '../checkout-dover.service';
import type { CartPackage, PackagePayment } from '../electronics.model';
import { deliveryOf } from '../offer-rules';
import { asOrdered, packageFee, packageRequest, pickupStoreOf, valueWithTax } from '../package-rules';
import { CartPackages, type PackageState } from './cart-packages';
import { PaymentChoices } from './payment-choices';

const closedText =
  'Este pacote não está mais no carrinho. Se você confirmou a compra, confira em Meus pedidos.';

interface PlacedPackage {
  orderId: number;
  /** As it was sent, or as its order holds it. */
  ordered: CartPackage;
}

/** Places each package of the cart as an order of its own. An order that is being sent outlives the page. */
@Injectable({ providedIn: 'root' })
export class PackagePayments {
  constructor(
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly packages: CartPackages,
    private readonly paymentChoices: PaymentChoices,
    private readonly cartService: CartService,
    private readonly purchaseService: PurchaseService,
    private readonly platform: PlatformService,
    private readonly storage: StorageService,
    private readonly toast: ToastService,
  ) {}

  async open(): Promise<void> {
    await Promise.all([this.packages.open(), this.paymentChoices.open()]);
  }

  updatePayments({ id }: CartPackage, payments: PackagePayment | undefined): void {
    this.packages.change(id, { payments });
  }

  /** True once the package is an order. Otherwise its state says why not, or a toast has said so. */
  async doCheckout({ id }: CartPackage): Promise<boolean> {
    const entry = this.packages.withId(id);
    const cartId = this.checkoutDoverService.cartId();
    if (!entry || !this.requestOf(id) || this.stateOf(id) === 'sending') return false;

    const isHere = this.checkoutDoverService.asOfNow();
    const isGone = () => isHere() && !this.packages.withId(id);
    const isListed = () => this.packages.isListed(id);
    this.packages.mark(id, 'sending');
    const placing = await this.purchaseService.place<PlacedPackage>({
      cartId: id,
      showsWait: true,
      placedText: entry.payments?.type === 'pix' ? pixPlacedText : undefined,
      review: {
        confirm: () => (isGone() ? undefined : this.confirmation(isHere() ? id : undefined)),
        readAgain: () => this.checkoutDoverService.untilLeft(this.packages.readAgain(id).then(() => true)),
      },
      find: (isRefused) => {
        const isOpen = async () =>
          (await this.packages.openPackages(cartId)).some((other) => other.id === id);
        return this.purchaseService.finder(this.packages.sentCart(id), isOpen)(isRefused);
      },
      answerOf: (order) => ({ orderId: order.id, ordered: asOrdered(entry, order) }),
      cleanUp: [
        ({ orderId, ordered }) => this.packages.finish(ordered, orderId),
        // The address chosen on a product's page counts until the next order.
        () => this.storage.remove('vudureAddress'),
        () => this.packages.dropCartIfLast(cartId, id),
      ],
      // Who comes back while it is being sent may find it in the new list.
      screen: {
        get destroyed() {
          return !isHere() && !isListed();
        },
      },
    });
    switch (placing.outcome) {
      case 'placed':
        this.packages.mark(id, undefined);
        break;
      case 'called off':
        this.packages.mark(id, undefined);
        this.packages.finish({ ...entry, is_called_off: true }, placing.orderId);
        void this.packages.dropCartIfLast(cartId, id);
        void this.toast.customToast('errorToast', placing.text, 'top', 8000);
        break;
      case 'failed':
        this.packages.mark(id, 'refused', placing.failure.detail);
        this.cartService.noteRefusal(cartId);
        break;
      case 'told':
        // Its offers may have failed meanwhile, and then it stays marked as unoffered.
        if (this.stateOf(id) === 'sending') this.packages.mark(id, undefined);
        // Another phone may have ordered it: who only sees it vanish might buy it twice.
        if (isGone()) void this.toast.customToast('primaryToast', closedText, 'top', untilClosed);
        break;
      default:
        this.packages.mark(id, 'unknown');
        // Where the package is gone, its mark has no place on the page.
        if (isGone()) void this.toast.customToast('errorToast', placing.text, 'top', untilClosed);
    }
    return placing.outcome === 'placed';
  }

  private stateOf(id: number): PackageState | undefined {
    return this.packages.states()[id];
  }

  /** What the package says now: nothing while it can't be paid, or without an `id`, when its checkout was left. */
  private confirmation(id: number | undefined): Confirmation<PlacedPackage> {
    const entry = id === undefined ? undefined : this.packages.withId(id);
    const address = this.checkoutDoverService.chooseAddress();
    const request = entry && this.requestOf(entry.id);
    if (!address || !request)
      return { says: {}, send: () => Promise.reject(new Error("The package can't be paid")) };
    const { items, payments, market_delivery } = entry;
    const store = pickupStoreOf(entry);
    const ordered = { ...entry, order: { lines: items, address, fee: packageFee(entry) } };
    return {
      says: {
        total: valueWithTax(entry),
        goods: goodsSaid(items),
        delivery:
          request.deliveryType === 'delivery'
            ? [deliveryOf(market_delivery)?.market?.information_delivery, addressLine(address)]
            : [store?.information_pickup, store?.company_name, store?.full_address],
        payment: [payments?.type, payments?.brand, payments?.card_number?.slice(-4), payments?.installments],
      },
      send: async () => {
        const cart = this.packages.cartToSend(entry);
        return { orderId: await this.cartService.checkout({ ...request, cart }), ordered };
      },
    };
  }

  /** Undefined while the package can't be paid. */
  private requestOf(id: number): CheckoutRequest | undefined {
    const entry = this.packages.withId(id);
    const address = this.checkoutDoverService.chooseAddress();
    return entry && address && packageRequest(entry, address.id, this.platform.orderCode);
  }
}
