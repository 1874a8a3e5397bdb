import { Component, input, resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';
import { UserService } from '../../account/user.service';
import { CartService } from '../../cart/cart.service';
import type { MissingProductAnswer } from '../../cart/checkout-request.model';
import { MarketService } from '../../markets/market.service';
import { isCalledOff, statusIdOf } from '../../orders/order-rules';
import { type Order, orderStatus, payablePix } from '../../orders/order.model';
import { OrderService } from '../../orders/order.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { sumOf } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { LateOrderComponent } from '../late-order.component';
import { type Bill, PaymentDraft } from '../payment-draft';
import { PaymentFormsComponent } from '../payment-forms/payment-forms.component';
import { paymentFailedText } from '../payment.model';
import { pixPlacedText, PurchaseService, unconfirmedText } from '../purchase.service';
import { valueOf } from '../read-value';
import { successOpener, successRoute } from '../success-route';
import { leaveForOrders } from '../success/after-order';
import { mostInstallmentsOfChange } from './most-installments-of-change';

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

  protected readonly read = resource({
    params: () => ({ marketId: this.id(), cartId: this.cartId(), orderId: this.orderId() }),
    loader: async ({ params: { marketId, cartId, orderId } }) => {
      const [market, cart, profile, order] = await waitedFor(
        Promise.all([
          this.marketService.get(marketId),
          this.cartService.get(marketId, { cartId }),
          this.userService.getProfile(),
          this.orderService.getOrderDetail(orderId),
        ]),
      );
      return { market, cart, profile, order, isOpen: awaitsPayment(order) };
    },
  });

  private readonly paying = oneAtATime();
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
    personalData: PersonalDataService,
  ) {
    payment.follow(() => this.bill());
    // The page may live on under the sign-in pages. It forgets the order until somebody comes back to it.
    personalData.forgotten$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.ionViewDidLeave();
      this.read.set(undefined);
    });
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
    else this.payment.retry();
  }

  protected showOrder(): Promise<void> {
    return leaveForOrders(this.navController, this.orderId());
  }

  protected doChangePayment(exchangeProduct: MissingProductAnswer): Promise<void> {
    return this.paying.run(async () => {
      const read = valueOf(this.read);
      if (!read || !this.payment.isComplete()) return;
      const { cart, order, profile } = read;
      const isPix = this.payment.hasPixToPay();
      const request = {
        deliveryType: order.delivery_type,
        payments: this.payment.payments(),
        cart: cart.id,
        occurence_action: exchangeProduct,
      };
      const placing = await this.purchaseService.place({
        cartId: cart.id,
        message: 'Processando pagamento...',
        failedText: paymentFailedText,
        undoneText: 'A forma de pagamento não foi trocada. Tente novamente.',
        placedText: isPix ? pixPlacedText : undefined,
        send: async () => {
          await this.cartService.changePaymentMethod(this.id(), order.id, request);
          return order.id;
        },
        isOpen: () => this.awaitsChange(order.id, isPix),
        find: async () => {
          const changed = await this.orderService.getOrderDetail(order.id);
          // An order that was called off meanwhile has taken no payment.
          return isCalledOff(changed) ? undefined : changed.id;
        },
        cleanUp: [() => this.payment.forgetCVV()],
        leadOn: successOpener(
          this.navController,
          () => successRoute(this.id(), cart.id, profile.first_name, isPix),
          { orderId: order.id },
        ),
      });
      if (placing.outcome === 'failed') {
        void this.alertsService.showToast(placing.text, 'errorToast');
      } else if (placing.outcome === 'unknown' || placing.outcome === 'ignored') {
        void this.alertsService.showToast(unconfirmedText, 'errorToast');
        this.read.reload();
      }
    });
  }

  /** Whether the new payment is still missing. With a new Pix the order goes on waiting, but its code can be paid. */
  private async awaitsChange(orderId: number, isPix: boolean): Promise<boolean> {
    if (!awaitsPayment(await this.orderService.getOrderDetail(orderId))) return false;
    return !isPix || (await this.orderService.getPixPaymentContent(this.id(), orderId)).status !== payablePix;
  }

  private bill(): Bill | undefined {
    const read = valueOf(this.read);
    if (!read) return undefined;
    const { market, cart, order } = read;
    return {
      marketId: this.id(),
      totalPrice: cart.total_price,
      discounts: sumOf(order.total_discounts, order.cupom_discount),
      total: order.payed_amount ?? order.total_price_with_tax,
      mostInstallments: mostInstallmentsOfChange(cart.total_price, market.installments),
    };
  }
}

function awaitsPayment(order: Order): boolean {
  return statusIdOf(order) === orderStatus.awaitingPayment;
}
