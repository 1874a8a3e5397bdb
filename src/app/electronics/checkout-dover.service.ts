import { computed, Injectable, signal } from '@angular/core';
import { firstValueFrom, Subject } from 'rxjs';
import type { Cart } from '../cart/cart.model';
import type { SavedCard } from '../checkout/payment.model';
import { never } from '../device/never';
import type { Address } from '../location/location.model';
import { checkoutResume } from './checkout-resume';
import type { CartPackage, ItemDelivery, PaymentChoice } from './electronics.model';
import { payable } from './package-rules';

/** The electronics checkout on the screen: what its steps share, and the end of all that it waits for once it is left. */
@Injectable({ providedIn: 'root' })
export class CheckoutDoverService {
  readonly marketId = signal('');
  readonly cartId = signal('');
  readonly cart = signal<Cart | undefined>(undefined);
  readonly chooseAddress = signal<(Address & { replace_by?: boolean }) | undefined>(undefined);
  /** In the order of the cart's lines; undefined where a line's offers couldn't be read. */
  readonly marketDeliveryData = signal<(ItemDelivery | undefined)[]>([]);
  readonly paymentList = signal<SavedCard[]>([]);
  readonly payments = signal<PaymentChoice[]>([]);
  /** Still to pay, each with what can be had by now of the payment that was chosen for it: so it is drawn and sent. */
  readonly packages = computed(() => this.unpaid().map((entry) => payable(entry, this.payments())));
  private readonly unpaid = signal<CartPackage[]>([]);
  /** The latest order first. */
  readonly finishedPackages = signal<CartPackage[]>([]);
  /** The totals of what is still to pay: none until the cart and every delivery fee are known. */
  readonly resume = computed(() => {
    const cart = this.cart();
    return cart && checkoutResume(this.packages(), cart, this.finishedPackages());
  });

  private ended = 0;
  private readonly ends = new Subject<void>();

  begin(marketId: string, cartId: string): void {
    this.end();
    this.marketId.set(marketId);
    this.cartId.set(cartId);
  }

  /** Nothing of one checkout shows in the next, and no security code outlives it. */
  end(): void {
    this.ended++;
    this.ends.next();
    this.marketId.set('');
    this.cartId.set('');
    this.cart.set(undefined);
    this.chooseAddress.set(undefined);
    this.marketDeliveryData.set([]);
    this.paymentList.set([]);
    this.payments.set([]);
    this.unpaid.set([]);
    this.finishedPackages.set([]);
  }

  setPackages(packages: CartPackage[]): void {
    this.unpaid.set(packages);
  }

  /** For work that takes a while: its answer tells later whether the checkout of this moment is still on the screen. */
  asOfNow(): () => boolean {
    const before = this.ended;
    return () => this.ended === before;
  }

  /** An answer for a checkout that was left neither comes nor fails, so that it never shows in the next. */
  answerOf<T>(request: Promise<T>): Promise<T> {
    const isOpen = this.asOfNow();
    return request.finally(() => isOpen() || never());
  }

  /** What the work answers; false as soon as the checkout is left. */
  untilLeft(work: Promise<boolean>): Promise<boolean> {
    return Promise.race([work, firstValueFrom(this.ends).then(() => false)]);
  }
}
