import {
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  Injector,
  input,
  linkedSignal,
  type OnInit,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle, closeOutline } from 'ionicons/icons';
import { filter, firstValueFrom } from 'rxjs';
import type { MissingProductAnswer } from '../../cart/checkout-request.model';
import { appReturnsTo } from '../../device/page-entries';
import { VisitService } from '../../markets/visit.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { once } from '../../shell/core/once';
import { patience } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { BilletComponent } from '../billet/billet.component';
import { CheckoutReads } from '../checkout-reads';
import { CheckoutFrameComponent } from '../checkout-frame.component';
import { DeliveryFormsComponent } from '../delivery-forms/delivery-forms.component';
import { LoadingAnimationComponent } from '../loading-animation.component';
import { OrderDraft } from '../order-draft';
import type { PartnerPayment } from '../order.model';
import { PaymentDraft } from '../payment-draft';
import { PaymentFormsComponent } from '../payment-forms/payment-forms.component';
import { PurchaseService } from '../purchase.service';
import { RevisionComponent } from '../revision/revision.component';
import { CustomerAddresses } from '../salesperson/customer-addresses';
import { SalesforceRevisionComponent } from '../salesperson/salesforce-revision.component';
import { SelectSalesforceBilletComponent } from '../salesperson/select-salesforce-billet.component';
import { StepBarComponent } from '../step-bar.component';
import { loadSuccessPages } from '../success-route';
import { type CheckoutStep, stepsFor, stations, titles } from './checkout-steps';
import { OrderPlacer } from './order-placer';

addIcons({ alertCircle, closeOutline });

/** Takes one cart to an order or a sale, a step at a time. */
@Component({
  selector: 'vendaro-checkout-new',
  imports: [
    BilletComponent,
    CheckoutFrameComponent,
    DeliveryFormsComponent,
    IonContent,
    IonIcon,
    LoadFailedComponent,
    LoadingAnimationComponent,
    PaymentFormsComponent,
    RevisionComponent,
    SalesforceRevisionComponent,
    SelectSalesforceBilletComponent,
    StepBarComponent,
  ],
  providers: [CheckoutReads, CustomerAddresses, PaymentDraft, OrderDraft, OrderPlacer],
  templateUrl: './checkout-new.page.html',
  styleUrl: './checkout-new.page.scss',
})
export class CheckoutNewPage implements OnInit {
  /** From the address. */
  readonly id = input.required<string>();
  readonly cartId = input.required<string>();
  readonly exchangeProduct = input('', {
    // The address holds a space where the store doesn't ask what to do about missing products.
    transform: (answer?: string) => (answer?.trim() ?? '') as MissingProductAnswer,
  });
  readonly popupAddress = input<string>();

  /**
   * Where the store stops delivering meanwhile, he chooses again: a delivery never becomes a pick-up by itself. So he does
   * where the store begins to ask for his hours.
   */
  protected readonly step = linkedSignal<unknown, CheckoutStep>({
    source: () => this.reads.isLoaded() && `${this.order.deliveryType()} ${this.order.lacksWindow()}`,
    computation: () => 'delivery',
  });
  private readonly isSalesperson = computed(() => this.reads.isLoaded() && this.order.isSalesforceFlow());
  /** A salesperson's steps and total depend on how his customer pays, so nothing shows until that is chosen. */
  protected readonly state = computed(() => {
    if (this.purchaseService.isLate(this.cartId())) return 'confirming';
    const read = this.reads.state();
    // A confirming tap reads everything anew. The review stays where that fails.
    const state = read === 'failed' && this.placer.placing.busy() ? 'ready' : read;
    return state === 'ready' && this.isSalesperson() && !this.order.selectedTypePayment() ? 'loading' : state;
  });
  private readonly road = computed(() =>
    stepsFor({
      sells: this.order.viewVender(),
      salespersonPayment: this.isSalesperson() ? (this.order.selectedTypePayment() ?? 'boleto') : undefined,
    }),
  );
  /** The bank slip's terms are a part of the payment step. */
  private readonly position = computed(() =>
    this.road().indexOf(this.step() === 'billet' ? 'payment' : this.step()),
  );
  protected readonly way = computed(() => ({
    steps: this.road().map((step) => stations[step]),
    current: this.position(),
  }));
  protected readonly title = computed(() =>
    this.isSalesperson() && this.reads.areaOfSeller() ? 'Vender' : titles[this.step()],
  );
  protected readonly showsTabs = computed(
    () =>
      this.state() === 'ready' &&
      this.reads.areaOfSeller() &&
      !this.isSalesperson() &&
      !!this.order.market().c2c_has_seller_commission &&
      !!this.order.profile().c2c_seller,
  );

  private hasLeft = false;

  constructor(
    protected readonly reads: CheckoutReads,
    protected readonly order: OrderDraft,
    protected readonly payment: PaymentDraft,
    protected readonly placer: OrderPlacer,
    private readonly purchaseService: PurchaseService,
    private readonly modalController: ModalController,
    private readonly visits: VisitService,
    private readonly injector: Injector,
    private readonly destroyRef: DestroyRef,
    host: ElementRef<HTMLElement>,
  ) {
    appReturnsTo(host.nativeElement)
      .pipe(
        filter(() => reads.state() === 'ready'),
        takeUntilDestroyed(),
      )
      .subscribe(() => reads.marketRead.reload());
    effect(() => {
      if (reads.state() === 'ready') untracked(() => void this.openAsSeller().catch(logFailure('Sell tab')));
    });
  }

  ngOnInit(): void {
    this.reads.open({
      marketId: this.id(),
      cartId: this.cartId(),
      exchangeProduct: this.exchangeProduct(),
    });
  }

  /** The page lives on while an address is added or edited, and the cart may have changed by then. */
  ionViewWillEnter(): void {
    if (!this.hasLeft) return;
    this.hasLeft = false;
    this.step.set('delivery');
    this.order.reload();
  }

  ionViewDidLeave(): void {
    this.hasLeft = true;
    this.payment.forgetCVV();
    this.placer.message.set(undefined);
  }

  protected next(): void {
    loadSuccessPages();
    // Without them the payment offers no bank slip.
    if (!this.reads.installmentApi()) this.reads.installmentsRead.reload();
    this.step.set(this.road()[this.position() + 1] ?? this.step());
  }

  protected previous(): void {
    const before = this.step() === 'billet' ? 'payment' : this.road()[this.position() - 1];
    this.step.set(before ?? 'delivery');
  }

  /** A store that takes payments in person asks how the buyer pays. */
  protected async sell(): Promise<void> {
    const { reads } = this;
    const isHere = reads.buyer().singleSale || (await reads.readInstallments(patience));
    if (!isHere) return;
    if (!reads.installmentApi()) {
      // Whoever came to sell, sells: until it is known what the store takes, the buyer pays through a link.
      this.sellBy('link');
      reads.installmentsRead.reload();
      await once(() => !!reads.installmentApi(), this.injector);
      const hasGoneOn = this.isGone || this.step() !== 'delivery';
      if (hasGoneOn) return;
    }
    if (reads.takesPaymentInPerson()) await this.askPartnerPayment();
    else this.sellBy('link');
  }

  protected async askPartnerPayment(): Promise<void> {
    const { HandleMethodPaymentModal } = await import('../handle-method-payment/handle-method-payment.modal');
    const payment = await HandleMethodPaymentModal.open(this.modalController);
    if (payment) this.sellBy(payment);
  }

  protected confirm(): Promise<void> {
    return this.order.viewVender() ? this.placer.doCheckoutC2c() : this.placer.doCheckout();
  }

  private get isGone(): boolean {
    return this.hasLeft || this.destroyRef.destroyed;
  }

  private sellBy(payment: PartnerPayment): void {
    this.order.sell(payment);
    if (this.step() !== 'delivery') this.step.set('revision');
  }

  private async openAsSeller(): Promise<void> {
    if (this.order.viewVender()) return;
    if (this.isSalesperson()) return this.showTypePaymentModal();
    if (this.reads.buyer().singleSale || (await this.cameToSell())) {
      await this.sell();
    }
  }

  private async showTypePaymentModal(): Promise<void> {
    const { SelectTypePaymentModal } = await import('../salesperson/select-type-payment.modal');
    if (this.isGone) return;
    const payment = await SelectTypePaymentModal.open(this.modalController);
    if (payment) this.order.chooseSalespersonPayment(payment);
  }

  /** The user entered this store from a list of stores to sell in. */
  private async cameToSell(): Promise<boolean> {
    return !!(await firstValueFrom(this.visits.visit$))?.toSell;
  }
}
