import {
  Component,
  computed,
  DestroyRef,
  ElementRef,
  input,
  linkedSignal,
  type OnInit,
  resource,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronDownOutline, chevronUpOutline } from 'ionicons/icons';
import { leaveForOrders } from '../../checkout/success/after-order';
import { ClipboardService } from '../../device/clipboard.service';
import { NetworkService } from '../../device/network.service';
import { isOnScreen } from '../../device/page-entries';
import { calledOffEnding, type PaymentEnding, paymentEnding } from '../../orders/order-rules';
import { type OrderId, payablePix } from '../../orders/order.model';
import { OrderService } from '../../orders/order.service';
import { logFailure } from '../../shell/core/log-failure';
import { lookAgain } from '../../shell/core/look-again';
import { isAwaited, lastValueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { unasked } from '../../shell/core/unasked';
import { longestWait, waitedFor } from '../../shell/core/waited-for';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { QrCodeComponent } from '../../shell/widgets/qr-code.component';
import { CheckoutDoverService } from '../checkout-dover.service';
import type { CartPackage } from '../electronics.model';
import { storeWithId } from '../offer-rules';
import { PackageBadgeComponent } from '../package-badge.component';
import { PackageTermsComponent } from '../package-terms.component';
import { PaymentMethodComponent } from '../payment-method.component';
import { ProductRowComponent } from '../product-row.component';

addIcons({ chevronDownOutline, chevronUpOutline });

/** An ordered package. It starts unfolded if it is paid by Pix, since its code has still to be paid, or is called off. */
@Component({
  selector: 'app-follow-order-item',
  imports: [
    ButtonEmptyComponent,
    IonIcon,
    IonSpinner,
    LoadFailedComponent,
    NumberToBRLPipe,
    PackageBadgeComponent,
    PackageTermsComponent,
    PaymentMethodComponent,
    ProductRowComponent,
    QrCodeComponent,
  ],
  templateUrl: './follow-order-item.component.html',
  styleUrls: ['../package.scss', './follow-order-item.component.scss'],
  host: { class: 'v-card v-stack', role: 'group', '[attr.aria-label]': 'item().package_name' },
})
export class FollowOrderItemComponent implements OnInit {
  readonly item = input.required<CartPackage>();

  protected readonly isPix = computed(() => this.item().payments?.type === 'pix');
  protected readonly isOpen = linkedSignal(() => this.isPix() || this.isOver());
  protected readonly store = computed(
    () => storeWithId(this.item().market_delivery, this.item().market_id)?.market,
  );
  protected readonly charge = resource({
    params: () => (this.isPix() ? this.item().order_id : undefined),
    // A failure is told by the block itself.
    loader: ({ params: orderId }) => unasked(() => this.readCharge(orderId)),
  });
  /** The code stays while it can't be read again: the bank's app may need it once more. */
  private readonly known = lastValueOf(this.charge);
  protected readonly code = computed(() => this.known()?.code ?? '');
  /** The server may have a new code only after some seconds. */
  private readonly expectsCode = signal(true);
  protected readonly isWaiting = computed(
    () => isAwaited(this.charge) || (this.expectsCode() && !this.charge.error()),
  );
  /** Undefined while the package may still be paid, and for a card. */
  protected readonly ending = computed(() =>
    this.item().is_called_off ? calledOffEnding : this.known()?.ending,
  );
  protected readonly isPaid = computed(() => this.ending()?.isPaid ?? !this.isPix());
  /** Without a payment. */
  protected readonly isOver = computed(() => this.ending()?.isPaid === false);

  constructor(
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly orderService: OrderService,
    private readonly clipboard: ClipboardService,
    private readonly toast: ToastService,
    private readonly network: NetworkService,
    private readonly navController: NavController,
    private readonly host: ElementRef<HTMLElement>,
    private readonly life: DestroyRef,
  ) {}

  ngOnInit(): void {
    setTimeout(() => this.expectsCode.set(false), longestWait);
    lookAgain((timesBefore) => this.look(timesBefore))
      .pipe(takeUntilDestroyed(this.life))
      .subscribe();
  }

  protected copyKeyPix(): Promise<void> {
    return this.clipboard
      .copy(this.code())
      .then(() => this.toast.customToast('successToast', 'Código copiado com sucesso!'), logFailure('Copy'));
  }

  protected goToOrderDetail(): Promise<void> {
    return leaveForOrders(this.navController, String(this.item().order_id));
  }

  /** The customer may have paid in his bank's app. */
  private async look(timesBefore: number): Promise<void> {
    const isFailed = !!this.charge.error() && !this.code();
    // What has ended, or waits for a tap, changes only while he is away.
    if (timesBefore > 0 && (this.ending() || isFailed)) return;
    if (this.charge.isLoading() || !isOnScreen(this.host.nativeElement)) return;
    if (!(await this.network.isOffline())) this.charge.reload();
  }

  /** Fails when neither the charge nor the order tells anything new: then the known code stays. */
  private async readCharge(orderId: OrderId): Promise<{ code: string; ending?: PaymentEnding }> {
    const reading = this.orderService.getPixPaymentContent(this.checkoutDoverService.marketId(), orderId);
    const charge = await waitedFor(reading).catch(logFailure('Pix'));
    if (charge?.status === payablePix) {
      this.expectsCode.set(false);
      return { code: charge.pix_qrcode };
    }
    // Why it can't be paid any more, only the order tells. It may hear of a payment later than the charge.
    const order = await waitedFor(this.orderService.getOrderDetail(orderId)).catch(logFailure('Order'));
    const ending = order && paymentEnding(order);
    if (charge === undefined && !ending) throw new Error('The charge could not be read');
    return { code: '', ending };
  }
}
