import { Component, computed, DestroyRef, input, linkedSignal, type OnInit, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { takeWhile } from 'rxjs';
import { ClipboardService } from '../../device/clipboard.service';
import { NetworkService } from '../../device/network.service';
import { sleep } from '../../device/sleep';
import type { MarketId } from '../../markets/market.model';
import { failureText } from '../../shell/core/failure-text';
import { failureOf } from '../../shell/core/http-failure';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { isRefusal } from '../../shell/core/is-refusal';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { lookAgain } from '../../shell/core/look-again';
import { aMoment } from '../../shell/core/look-twice';
import { lookTwice } from '../../shell/core/look-twice';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { unasked } from '../../shell/core/unasked';
import { untilKnown } from '../../shell/core/until-known';
import { longestWait, patience, waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { QrCodeComponent } from '../../shell/widgets/qr-code.component';
import { awaitsPayment, isCalledOff, isPixExpired, paymentEnding, type PaymentEnding } from '../order-rules';
import { type Order, type OrderId, payablePix, type PixCharge } from '../order.model';
import { OrderService } from '../order.service';

addIcons({ closeOutline });

export interface PixOrder {
  order: OrderId;
  market: MarketId;
  /** As the opener has read it. Left out, the order is new, and its code may still be on its way. */
  known?: Order;
}

const expiredText = 'Pedido com PIX pendente é expirado no dia seguinte. Favor fazer o pedido novamente!';
const givenUpText = 'O código Pix deste pedido não vale mais. Para pagar, gere um novo.';
const failedText = 'Erro ao processar sua solicitação, por favor tente novamente!';

/** Lets the customer pay an order's Pix charge, renew it, or give it up for another way to pay. */
@Component({
  selector: 'orvo-order-qr-modal',
  imports: [
    ButtonComponent,
    ButtonEmptyComponent,
    IonContent,
    IonHeader,
    IonIcon,
    IonSpinner,
    IonToolbar,
    NumberToBRLPipe,
    QrCodeComponent,
  ],
  templateUrl: './order-pix-payment.modal.html',
  styleUrl: './order-pix-payment.modal.scss',
})
export class OrderPixPaymentModal implements OnInit {
  readonly order = input.required<OrderId>();
  readonly market = input.required<MarketId>();
  readonly known = input<Order>();

  /** Null while the server has no code. */
  protected readonly charge = signal<PixCharge | null>(null);
  protected readonly payableCode = computed(() => payableCodeOf(this.charge()));
  /** The newest request for a charge, while it is on its way. */
  protected readonly awaited = signal<Promise<PixCharge | null> | undefined>(undefined);
  /** The server may have a new code only after some seconds. */
  private readonly expectsCode = signal(false);
  protected readonly isWaiting = computed(() => !!this.awaited() || this.expectsCode());
  protected readonly alertCopy = signal(false);
  /** Why there is nothing to pay any more; undefined as long as there is. */
  protected readonly ending = linkedSignal<PaymentEnding | undefined>(() => {
    const order = this.known();
    return order && paymentEnding(order);
  });
  /** Takes the place of everything else, for good. */
  protected readonly error = signal('');
  protected readonly renewing = oneAtATime();
  protected readonly changing = oneAtATime();

  private readonly newestOrder = linkedSignal(() => this.known());
  /** Those that have given way to a newer one. A read that is a moment behind may still name them. */
  private readonly formerCodes = new Set<string>();
  /** Since when no charge can be paid, by `Date.now()`. */
  private spentSince?: number;

  constructor(
    private readonly orderService: OrderService,
    private readonly clipboard: ClipboardService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly network: NetworkService,
    private readonly life: DestroyRef,
  ) {}

  static async open(modals: ModalController, order: PixOrder, { animated = true } = {}): Promise<void> {
    const component = OrderPixPaymentModal;
    const cssClass = 'modal-full-screen';
    await openModal(modals, { component, componentProps: { ...order }, cssClass, animated });
  }

  ngOnInit(): void {
    if (this.ending()?.isPaid) return;
    if (this.isExpired()) return this.error.set(expiredText);
    if (this.ending()) return;
    void this.readOrder();
    void this.show(this.readCharge());
    this.followCharge();
  }

  protected recriateQrcode(): Promise<void> {
    return this.renewing.run(async () => {
      if (await this.isStillToPay()) await this.show(this.renewCharge());
    });
  }

  protected async copyToClipboard(): Promise<void> {
    const code = this.payableCode();
    if (!code) return;
    await this.clipboard.copy(code).then(() => this.alertCopy.update((shown) => !shown), logFailure('Copy'));
  }

  protected goToChangePayments(): Promise<void> {
    return this.changing.run(async () => {
      try {
        await this.giveUpPix();
      } catch (reason) {
        if (!(await this.hasEnded(reason))) this.fail(reason, failureText(reason, failedText));
      }
    });
  }

  protected close(): Promise<boolean> {
    return this.modalController.dismiss();
  }

  /** The customer may have paid in his bank's app. And another phone may renew the code, or give it up. */
  private followCharge(): void {
    lookAgain(() => unasked(() => this.look()))
      .pipe(
        takeWhile(() => !this.ending() && !this.error()),
        takeUntilDestroyed(this.life),
      )
      .subscribe();
  }

  private async look(): Promise<void> {
    const shown = this.charge();
    if (this.awaited() || (await this.network.isOffline())) return;
    let charge: PixCharge | null = null;
    try {
      charge = await this.readCharge();
    } catch (reason) {
      // The code stays while nobody knows better: the bank's app may need it once more.
      if (!failureOf(reason).isFinal) return;
      await this.readOrder();
    }
    // What the customer has asked for since is newer.
    if (!this.awaited() && this.charge() === shown) this.setCharge(charge);
  }

  /** Why a charge can't be paid any more, only the order tells. */
  private async readCharge(): Promise<PixCharge | null> {
    const charge = await this.askCharge();
    if (!payableCodeOf(charge)) await this.readOrder();
    return charge;
  }

  private async askCharge(): Promise<PixCharge | null> {
    const read = await waitedFor(this.orderService.getPixPaymentContent(this.market(), this.order()));
    const isBehind = !!read && this.formerCodes.has(payableCodeOf(read));
    const charge = isBehind ? this.charge() : read;
    this.spentSince = payableCodeOf(charge) ? undefined : (this.spentSince ?? Date.now());
    return charge;
  }

  /**
   * A charge that can't be paid any more may just have been paid, and its order hear of that a moment later. No other way
   * to pay is offered before.
   */
  private async readSettledOrder(): Promise<void> {
    await this.readOrder();
    const rest = (this.spentSince ?? 0) + aMoment - Date.now();
    if (this.ending() || rest <= 0) return;
    await sleep(rest);
    await this.readOrder();
  }

  private async renewCharge(): Promise<PixCharge | null> {
    const formerCode = this.charge()?.pix_qrcode;
    const renew = () => this.orderService.recriatePixPaymentQrcode(this.market(), this.order());
    const findRenewed = async () => {
      const charge = await this.readCharge();
      return charge && charge.pix_qrcode !== formerCode ? charge : undefined;
    };
    try {
      const renewed = await this.loading.untilAnswered(() => untilKnown(renew, findRenewed));
      if (formerCode && formerCode !== renewed?.pix_qrcode) this.formerCodes.add(formerCode);
      return renewed;
    } catch (reason) {
      if (isRefusal(reason)) throw reason;
      // Nothing came of the request, so the former charge still holds.
      void this.toast.customToast('errorToast', somethingWentWrong);
      return this.readCharge();
    }
  }

  private async readOrder(): Promise<Order | undefined> {
    const reading = waitedFor(this.orderService.getOrderDetail(this.order()));
    const order = await reading.catch(logFailure('Order'));
    if (!order) return undefined;
    this.newestOrder.set(order);
    // An ending stays: this answer may have been on its way since before the payment.
    this.ending.update((known) => known ?? paymentEnding(order));
    return order;
  }

  /** After a failed request. The server may have refused it because the order is paid already. */
  private async hasEnded(reason: unknown): Promise<boolean> {
    const look = async () => {
      await this.readOrder();
      return this.ending();
    };
    if (!isAnswerLost(reason)) await lookTwice(look);
    return !!this.ending();
  }

  private async show(request: Promise<PixCharge | null>): Promise<void> {
    this.awaited.set(request);
    try {
      const charge = await request;
      if (request !== this.awaited()) return;
      if (!charge || !this.known()) this.expectCode();
      this.setCharge(charge);
      this.awaited.set(undefined);
    } catch (reason) {
      if (!(await this.hasEnded(reason)) && request === this.awaited()) this.fail(reason);
    }
  }

  private setCharge(charge: PixCharge | null): void {
    const formerCode = this.payableCode();
    this.charge.set(charge);
    const code = this.payableCode();
    if (code) this.expectsCode.set(false);
    // What was copied is the former code.
    if (code !== formerCode) this.alertCopy.set(false);
  }

  private expectCode(): void {
    this.expectsCode.set(true);
    setTimeout(() => this.expectsCode.set(false), longestWait);
  }

  /**
   * Asked before a charge is replaced: paid a moment ago, it would leave an order that can be paid twice. So who tapped under
   * a code that can't be paid any more first reads of that.
   */
  private async isStillToPay(): Promise<boolean> {
    const hadCode = !!this.payableCode();
    const charge = await within(patience, this.askCharge().catch(logFailure('Pix')));
    const isSpent = charge !== undefined && !payableCodeOf(charge);
    if (isSpent && hadCode) {
      await this.readOrder();
      this.setCharge(charge);
      return false;
    }
    if (isSpent) await this.readSettledOrder();
    return !this.isClosed() && !this.ending();
  }

  /**
   * The page for another payment needs the order's cart. While the cart is unknown the Pix isn't cancelled: the order
   * would be left with no way to pay.
   */
  private async giveUpPix(): Promise<void> {
    const cartId = (this.newestOrder() ?? (await this.readOrder()))?.external_cart_id;
    if (!cartId) throw new Error("The order's cart is unknown");
    if (!(await this.isStillToPay())) return;
    const cancel = async () => {
      await this.orderService.cancelPendingPayments(this.market(), this.order());
      return true;
    };
    const isCancelled = async () => {
      if (payableCodeOf(await this.askCharge())) return undefined;
      await this.readSettledOrder();
      return !this.ending() || undefined;
    };
    await this.loading.untilAnswered(() => untilKnown(cancel, isCancelled));
    // The code that he may have copied no longer works.
    if (this.isClosed()) return this.toast.customToast('primaryToast', givenUpText, 'top', 8000);
    await this.navController.navigateForward(['/tabs/market/change-payment', this.market(), 'cart', cartId], {
      queryParams: { orderId: this.order() },
    });
  }

  private isClosed(): boolean {
    return this.life.destroyed;
  }

  private fail(reason: unknown, text = failedText): void {
    logFailure('Pix')(reason);
    this.error.set(this.isExpired() ? expiredText : text);
  }

  /** Of an order that may have been paid, the date says nothing. */
  private isExpired(): boolean {
    const order = this.newestOrder();
    return !!order && isPixExpired(order.ordered_at) && (awaitsPayment(order) || isCalledOff(order));
  }
}

function payableCodeOf(charge: PixCharge | null): string {
  return charge?.status === payablePix ? charge.pix_qrcode : '';
}
