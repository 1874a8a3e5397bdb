import { Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { firstValueFrom, type Observable, Subject } from 'rxjs';
import { dropped } from '../../shell/core/personal-data.service';
import { CheckoutDoverService } from '../checkout-dover.service';
import { HeaderService } from '../header.service';

const current = <T>(values: Observable<T>) => toSignal(values, { requireSync: true });

/** The checkout on the screen: its state as signals, and the end of all that it still waits for once it is left. */
@Injectable({ providedIn: 'root' })
export class CheckoutVisit {
  readonly marketId = current(this.checkoutDoverService.marketId$);
  readonly cartId = current(this.checkoutDoverService.cartId$);
  readonly cart = current(this.checkoutDoverService.cart$);
  readonly chooseAddress = current(this.checkoutDoverService.chooseAddress$);
  readonly packages = current(this.checkoutDoverService.packages$);
  readonly finishedPackages = current(this.checkoutDoverService.finishedPackages$);
  readonly paymentList = current(this.checkoutDoverService.paymentList$);
  readonly payments = current(this.checkoutDoverService.payments$);
  readonly resume = current(this.checkoutDoverService.resume$);
  readonly checkoutTitle = current(this.checkoutDoverService.checkoutTitle$);
  readonly headerProgress = current(this.headerService.headerProgress$);

  private ended = 0;
  private readonly ends = new Subject<void>();

  constructor(
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly headerService: HeaderService,
  ) {}

  begin(marketId: string, cartId: string): void {
    this.end();
    this.checkoutDoverService.setMarketId(marketId);
    this.checkoutDoverService.setCartId(cartId);
  }

  end(): void {
    this.ended++;
    this.ends.next();
    this.checkoutDoverService.endCheckout();
    this.headerService.changeHeaderProgress(0);
  }

  /** For work that takes a while: its answer tells later whether the checkout of this moment is still on the screen. */
  asOfNow(): () => boolean {
    const before = this.ended;
    return () => this.ended === before;
  }

  /** An answer for a checkout that was left neither comes nor fails, so that it never shows in the next. */
  answerOf<T>(request: Promise<T>): Promise<T> {
    const isOpen = this.asOfNow();
    return request.finally(() => isOpen() || dropped());
  }

  /** What the work answers; false as soon as the checkout is left. */
  untilLeft(work: Promise<boolean>): Promise<boolean> {
    return Promise.race([work, firstValueFrom(this.ends).then(() => false)]);
  }
}
