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
import type { MarketId } from '../../markets/market.model';
import { failureText } from '../../shell/core/failure-text';
import { failureOf } from '../../shell/core/http-failure';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { isRefusal } from '../../shell/core/is-refusal';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { lookAgain } from '../../shell/core/look-again';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { untilKnown } from '../../shell/core/until-known';
import { patience, waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { QrCodeComponent } from '../../shell/widgets/qr-code.component';
import { isPixExpired, pixEnding, type PixEnding } from '../order-rules';
import { type Order, type OrderId, paidPix, payablePix, type PixCharge } from '../order.model';
import { OrderService } from '../order.service';

addIcons({ closeOutline });

export interface PixOrder {
  order: OrderId;
  market: MarketId;
  /** When it was ordered. Without it the charge counts as today's. */
  orderDate?: string;
  /** Of an order of which the opener knows that nothing is left to pay. */
  knownEnding?: PixEnding;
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
  readonly orderDate = input<string>();
  readonly knownEnding = input<PixEnding>();

  protected readonly charge = signal<PixCharge | undefined>(undefined);
  protected readonly payableCode = computed(() => {
    const charge = this.charge();
    return charge?.status === payablePix ? charge.pix_qrcode : '';
  });
  /** The newest request for a charge, while it is on its way. */
  protected readonly awaited = signal<Promise<PixCharge> | undefined>(undefined);
  protected readonly alertCopy = signal(false);
  /** Why there is nothing to pay any more; undefined as long as there is. */
  protected readonly ending = linkedSignal(() => this.knownEnding());
  /** Takes the place of everything else, for good. */
  protected readonly error = signal('');
  protected readonly renewing = oneAtATime();
  protected readonly changing = oneAtATime();

  private orderRead?: Promise<Order | undefined>;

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
    if (this.ending() === 'paid') return;
    if (isPixExpired(this.orderDate())) return this.error.set(expiredText);
    if (this.ending()) return;
    this.orderRead = this.readOrder();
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
    lookAgain(() => this.look())
      .pipe(
        takeWhile(() => !this.ending() && !this.error()),
        takeUntilDestroyed(this.life),
      )
      .subscribe();
  }

  private async look(): Promise<void> {
    const shown = this.charge();
    if (this.awaited() || (await this.network.isOffline())) return;
    let charge: PixCharge | undefined;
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

  private async readCharge(): Promise<PixCharge> {
    const charge = await this.askCharge();
    await this.learnEnding(charge);
    return charge;
  }

  /** Why a charge can't be paid any more, the order tells. It may hear of a payment later than the charge. */
  private async learnEnding({ status }: PixCharge): Promise<void> {
    if (status !== payablePix) await this.readOrder();
    if (status === paidPix) this.ending.update((known) => known ?? 'paid');
  }

  private askCharge(): Promise<PixCharge> {
    return waitedFor(this.orderService.getPixPaymentContent(this.market(), this.order()));
  }

  private async renewCharge(): Promise<PixCharge> {
    const formerCode = this.charge()?.pix_qrcode;
    const renew = () => this.orderService.recriatePixPaymentQrcode(this.market(), this.order());
    const findRenewed = async () => {
      const charge = await this.readCharge();
      return charge.pix_qrcode === formerCode ? undefined : charge;
    };
    try {
      return await this.loading.untilAnswered(() => untilKnown(renew, findRenewed));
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
    // An ending stays: this answer may have been on its way since before the payment.
    if (order) this.ending.update((known) => known ?? pixEnding(order));
    return order;
  }

  /** After a failed request. The server may have refused it because the order is paid already. */
  private async hasEnded(reason: unknown): Promise<boolean> {
    if (!isAnswerLost(reason)) await this.readOrder();
    return !!this.ending();
  }

  private async show(request: Promise<PixCharge>): Promise<void> {
    this.awaited.set(request);
    try {
      const charge = await request;
      if (request !== this.awaited()) return;
      this.setCharge(charge);
      this.awaited.set(undefined);
    } catch (reason) {
      if (!(await this.hasEnded(reason)) && request === this.awaited()) this.fail(reason);
    }
  }

  private setCharge(charge?: PixCharge): void {
    const formerCode = this.payableCode();
    this.charge.set(charge);
    // What was copied is the former code.
    if (this.payableCode() !== formerCode) this.alertCopy.set(false);
  }

  /** Asked before a charge is replaced: paid a moment ago, it would leave an order that can be paid twice. */
  private async isStillToPay(): Promise<boolean> {
    const charge = await within(patience, this.askCharge().catch(logFailure('Pix')));
    if (charge) await this.learnEnding(charge);
    return !this.isClosed() && !this.ending();
  }

  /**
   * The page for another payment needs the order's cart. While the cart is unknown the Pix isn't cancelled: the order
   * would be left with no way to pay.
   */
  private async giveUpPix(): Promise<void> {
    const cartId = (await this.orderRead)?.external_cart_id;
    if (!cartId) throw new Error("The order's cart is unknown");
    if (!(await this.isStillToPay())) return;
    const cancel = async () => {
      await this.orderService.cancelPendingPayments(this.market(), this.order());
      return true;
    };
    const isCancelled = async () => {
      const { status } = await this.readCharge();
      return (status !== payablePix && !this.ending()) || undefined;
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
    this.error.set(isPixExpired(this.orderDate()) ? expiredText : text);
  }
}
