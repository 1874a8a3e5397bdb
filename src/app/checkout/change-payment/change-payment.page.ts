import { Component, computed, Injector, input, resource, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';
import { UserService } from '../../account/user.service';
import { CartService } from '../../cart/cart.service';
import type { MissingProductAnswer } from '../../cart/checkout-request.model';
import { MarketService } from '../../markets/market.service';
import { awaitsPix, paymentEnding } from '../../orders/order-rules';
import { type Order, payablePix } from '../../orders/order.model';
import { OrderService } from '../../orders/order.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { logFailure } from '../../shell/core/log-failure';
import { once } from '../../shell/core/once';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { lastValueOf } from '../../shell/core/read-value';
import { sameValues } from '../../shell/core/same-values';
import { patience, waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { HeaderComponent } from '../../shell/header/header.component';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { sumOf } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import type { Confirmation } from '../confirmation';
import { LateOrderComponent } from '../late-order.component';
import { type Bill, PaymentDraft } from '../payment-draft';
import { PaymentFormsComponent } from '../payment-forms/payment-forms.component';
import { paymentFailedText } from '../payment.model';
import { pixPlacedText } from '../purchase-texts';
import { PurchaseService } from '../purchase.service';
import { readAnew } from '../read-anew';
import { successOpener, successRoute } from '../success-route';
import { leaveForOrders } from '../success/after-order';
import { mostInstallmentsOfChange } from './most-installments-of-change';

interface PlacedPayment {
  /** Its code is still to be paid. */
  isPix: boolean;
}

interface PageIds {
  marketId: string;
  cartId: string;
  orderId: string;
}

/** Pays an order whose Pix was given up. */
@Component({
  selector: 'change-payment-method',
  imports: [
    BackArrowComponent,
    ButtonComponent,
    HeaderComponent,
    IonContent,
    IonSpinner,
    LateOrderComponent,
    LoadFailedComponent,
    NumberToBRLPipe,
    PaymentFormsComponent,
  ],
  providers: [PaymentDraft],
  templateUrl: './change-payment.page.html',
  styleUrl: './change-payment.page.scss',
})
export class ChangePaymentPage {
  /** From the address. */
  readonly id = input.required<string>();
  readonly cartId = input.required<string>();
  readonly orderId = input.required<string>();

  private readonly ids = computed(() => ({
    marketId: this.id(),
    cartId: this.cartId(),
    orderId: this.orderId(),
  }));
  protected readonly read = resource({
    params: this.ids,
    loader: ({ params }) => waitedFor(this.readOrder(params)),
  });
  /** The page stays as it is where a confirming tap can't read the order again. */
  protected readonly newest = lastValueOf(this.read, this.ids);
  /** Only tells how many instalments a card may have. */
  private readonly marketRead = resource({
    params: this.id,
    loader: ({ params }) => waitedFor(this.marketService.get(params)),
  });
  private readonly market = lastValueOf(this.marketRead, this.id);
  /** Its first answer is waited for a while: a card's sheet keeps the instalments that it opens with. */
  protected readonly awaitsMarket = signal(true);

  private readonly paying = oneAtATime();
  /** The order as it was before the taps of which nobody knows what came. */
  private orderBefore?: Order;
  private hasLeft = false;

  constructor(
    protected readonly payment: PaymentDraft,
    private readonly marketService: MarketService,
    private readonly cartService: CartService,
    private readonly userService: UserService,
    private readonly orderService: OrderService,
    protected readonly purchaseService: PurchaseService,
    private readonly alertsService: AlertsService,
    private readonly navController: NavController,
    private readonly injector: Injector,
  ) {
    payment.follow(() => this.bill());
    const marketEnds = once(() => !this.marketRead.isLoading(), injector);
    void within(patience, marketEnds).then(() => this.awaitsMarket.set(false));
  }

  ionViewWillEnter(): void {
    if (this.hasLeft) this.read.reload();
  }

  ionViewDidLeave(): void {
    this.hasLeft = true;
    this.payment.forgetCVV();
  }

  protected retry(): void {
    if (this.read.error()) this.read.reload();
    this.payment.retry();
  }

  protected showOrder(): Promise<void> {
    return leaveForOrders(this.navController, this.orderId());
  }

  protected doChangePayment(exchangeProduct: MissingProductAnswer): Promise<void> {
    return this.paying.run(async () => {
      const read = this.newest();
      if (!read || !this.payment.isComplete()) return;
      const { order, user } = read;
      const before = (this.orderBefore ??= order);
      const isPix = this.payment.hasPixToPay();
      const formerCode = isPix ? this.readPixCode(order.id) : undefined;
      formerCode?.catch(logFailure('Former Pix'));
      const placing = await this.purchaseService.place({
        cartId: this.cartId(),
        message: 'Processando pagamento...',
        failedText: paymentFailedText,
        undoneText: 'A forma de pagamento não foi trocada. Tente novamente.',
        unconfirmedText:
          'Não sabemos se a forma de pagamento foi trocada. Confira no pedido antes de tentar de novo.',
        placedText: isPix ? pixPlacedText : undefined,
        review: {
          confirm: () => this.confirmation(exchangeProduct, isPix),
          readAgain: () =>
            readAnew(
              () => ({ needed: [this.read], informing: [this.marketRead, ...this.payment.shownReads()] }),
              this.injector,
            ),
        },
        isNewPayment: true,
        find: (isRefused) => this.findChange(before, { isRefused, formerCode }),
        answerOf: (found) => ({ isPix: awaitsPix(found) }),
        cleanUp: [() => this.payment.forgetCVV()],
        leadOn: successOpener(
          this.navController,
          (placed) => successRoute(this.id(), read.cart.id, user?.first_name, placed.isPix),
          { orderId: order.id },
        ),
      });
      if (placing.outcome !== 'unknown') this.orderBefore = undefined;
      if (!('text' in placing)) return;
      void this.alertsService.showToast(placing.text, 'errorToast');
      // It may have been paid or called off meanwhile, which the page then says.
      this.read.reload();
    });
  }

  private async readOrder({ marketId, cartId, orderId }: PageIds) {
    const [cart, user, order] = await Promise.all([
      this.cartService.get(marketId, { cartId }),
      this.userService.getCurrentUser(),
      this.orderService.getOrderDetail(orderId),
    ]);
    return { cart, user, order, isOpen: !paymentEnding(order) };
  }

  /** Undefined once the order awaits no payment any more. */
  private confirmation(
    occurence_action: MissingProductAnswer,
    isPix: boolean,
  ): Confirmation<PlacedPayment> | undefined {
    const read = this.newest();
    if (!read?.isOpen) return undefined;
    const { cart, order } = read;
    const payments = this.payment.payments();
    const request = { deliveryType: order.delivery_type, payments, cart: cart.id, occurence_action };
    return {
      says: { total: this.bill()?.total, payments: this.payment.says() },
      send: async () => {
        await this.cartService.changePaymentMethod(this.id(), order.id, request);
        return { isPix };
      },
    };
  }

  /**
   * The order, once it is paid or over, or has another Pix code. While its new card is being charged, it may only name that
   * in place of the former payment; so it may name one that was refused.
   */
  private async findChange(
    before: Order,
    { isRefused, formerCode }: { isRefused: boolean; formerCode?: Promise<string | undefined> },
  ): Promise<Order | undefined> {
    const order = await this.orderService.getOrderDetail(before.id);
    const payments = paidBy(order);
    // An order may drop a Pix that was given up, and then names no payment.
    const isPaidAnew = payments.length > 0 && !awaitsPix(order) && !sameValues(payments, paidBy(before));
    if (paymentEnding(order) || (isPaidAnew && !isRefused)) return order;
    if (!formerCode) return undefined;
    const [former, newest] = await Promise.all([formerCode, this.readPixCode(order.id)]);
    return newest && newest !== former ? order : undefined;
  }

  /** Undefined where no Pix can be paid. */
  private async readPixCode(orderId: number): Promise<string | undefined> {
    const charge = await this.orderService.getPixPaymentContent(this.id(), orderId);
    return charge?.status === payablePix ? charge.pix_qrcode : undefined;
  }

  private bill(): Bill | undefined {
    const read = this.newest();
    if (!read) return undefined;
    const { cart, order } = read;
    return {
      marketId: this.id(),
      totalPrice: cart.total_price,
      discounts: sumOf(order.total_discounts, order.cupom_discount),
      total: order.payed_amount ?? order.total_price_with_tax,
      mostInstallments: mostInstallmentsOfChange(cart.total_price, this.market()?.installments),
    };
  }
}

/** Each payment in the server's words, but for the wallet's. */
function paidBy({ payments }: Order): unknown[] {
  const others = payments.filter(({ provider }) => provider !== 'cashback');
  return others.map(({ provider, card_last_four, installments }) => [provider, card_last_four, installments]);
}
