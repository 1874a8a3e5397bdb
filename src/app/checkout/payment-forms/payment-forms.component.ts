import { Component, computed, input, output, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import {
  barcodeOutline,
  basketOutline,
  cardOutline,
  chevronForwardOutline,
  qrCodeOutline,
  repeatOutline,
  restaurantOutline,
} from 'ionicons/icons';
import { UserService } from '../../account/user.service';
import type { Cart } from '../../cart/cart.model';
import type { MissingProductAnswer } from '../../cart/checkout-request.model';
import { HapticsService } from '../../device/haptics.service';
import type { Market } from '../../markets/market.model';
import { AlertsService } from '../../shell/core/alerts.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { CardNumberPipe } from '../../shell/widgets/card-number.pipe';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import type { CheckoutReads } from '../checkout-reads';
import { CardBrandComponent } from '../card-brand.component';
import { cardKindOf } from '../card-kind';
import type { PaymentDraft } from '../payment-draft';
import type { CardKind, PaymentKind } from '../payment.model';
import { RecurringPurchaseService } from '../recurring-purchase.service';
import { TicketSignInService } from '../ticket-sign-in.service';
import { TotalDockComponent } from '../total-dock.component';
import { WalletBlockComponent } from './wallet-block.component';

addIcons({
  barcodeOutline,
  basketOutline,
  cardOutline,
  chevronForwardOutline,
  qrCodeOutline,
  repeatOutline,
  restaurantOutline,
});

/** For a kind that is paid with a method that the customer has saved. */
interface SavedMethods {
  kind: 'credit-card' | 'voucher' | 'ticket';
  typeCard: CardKind;
  addText: string;
}

const tiles: Record<PaymentKind, { label: string; icon: string; methods?: SavedMethods }> = {
  'credit-card': {
    label: 'Cartão de crédito',
    icon: 'card-outline',
    methods: {
      kind: 'credit-card',
      typeCard: 'credit-card',
      addText: 'Adicionar cartão',
    },
  },
  pix: { label: 'Pagamento via Pix', icon: 'qr-code-outline' },
  voucher: {
    label: 'Vale alimentação',
    icon: 'basket-outline',
    methods: {
      kind: 'voucher',
      typeCard: 'vr-card',
      addText: 'Adicionar cartão',
    },
  },
  boleto_borcelo: { label: 'Boleto', icon: 'barcode-outline' },
  ticket: {
    label: 'Vale refeição',
    icon: 'restaurant-outline',
    methods: {
      kind: 'ticket',
      typeCard: 'ticket',
      addText: 'Adicionar',
    },
  },
};

/** How an order is paid: in the checkout, and when its payment is changed. Its content stands under the tiles. */
@Component({
  selector: 'vendaro-payment-forms',
  imports: [
    ButtonComponent,
    CardBrandComponent,
    IonContent,
    IonIcon,
    IonSkeletonText,
    CardNumberPipe,
    LoadFailedComponent,
    TotalDockComponent,
    WalletBlockComponent,
  ],
  templateUrl: './payment-forms.component.html',
  styleUrl: './payment-forms.component.scss',
})
export class PaymentFormsComponent {
  readonly payment = input.required<PaymentDraft>();
  readonly cart = input.required<Cart>();
  /** Of a checkout, which may still lack the instalments. An order's are known. */
  readonly reads = input<Pick<CheckoutReads, 'installmentApi' | 'readInstallments'>>();
  /** Without it there is no bank slip and no frequency. */
  readonly market = input<Market>();
  readonly pageChangePayment = input(false);
  /** The bank slip is chosen, and the store has terms for this cart. */
  readonly billetSelected = output();
  readonly changeNextStep = output();
  /** Takes the place of `changeNextStep` where an order's payment is changed. */
  readonly doChangePayment = output<MissingProductAnswer>();

  protected readonly kind = computed(() => this.payment().typePaymentSelected());
  protected readonly tiles = computed(() => {
    const payment = this.payment();
    return payment.offeredKinds().map((kind) => {
      const tile = tiles[kind];
      const chosen = payment.chosenMethods()[kind];
      const canChange =
        !!chosen || payment.paymentList().some((method) => cardKindOf(method) === tile.methods?.typeCard);
      return { ...tile, kind, chosen, canChange };
    });
  });
  /** A bank slip leads on from its terms, which a tap on its tile opens. */
  protected readonly validPaymentForm = computed(() => {
    const kind = this.kind();
    const payment = this.payment();
    return kind !== 'boleto_borcelo' && payment.offeredKinds().includes(kind) && payment.hasMethod();
  });

  private readonly marketId = computed(() => this.market()?.id);
  private readonly recurrence = resource({
    params: this.marketId,
    loader: ({ params }) =>
      this.recurringPurchaseService.getMarketSubscription(params).catch(logFailure('Recurrence')),
  });
  protected readonly isRecurrency = computed(() => !!this.recurrence.value()?.recurrence_enable);

  /** While a sheet is on its way, no other tap may change what it is going to ask about. */
  private readonly asking = oneAtATime();

  constructor(
    private readonly userService: UserService,
    private readonly recurringPurchaseService: RecurringPurchaseService,
    private readonly ticketSignIn: TicketSignInService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly alertsService: AlertsService,
    private readonly haptics: HapticsService,
  ) {}

  /** A tap on the tile of a chosen card goes on with that card at once. */
  protected selectTypePayment(kind: PaymentKind): Promise<void> {
    return this.asking.run(async () => {
      this.payment().selectTypePayment(kind);
      if (kind === 'boleto_borcelo') await this.askForBillet();
      else if (kind !== 'ticket' && this.payment().chosenMethods()[kind]) await this.goOn();
    });
  }

  protected openListCard({ kind, typeCard }: SavedMethods): Promise<void> {
    return this.asking.run(async () => {
      const payment = this.payment();
      payment.selectTypePayment(kind);
      const { ListPaymentCardModal } = await import('../list-payment-card/list-payment-card.modal');
      const method = await ListPaymentCardModal.open(this.modalController, typeCard, payment.paymentList());
      if (method) payment.chooseMethod(kind, method);
    });
  }

  protected async addPayment({ kind, typeCard }: SavedMethods): Promise<void> {
    this.payment().selectTypePayment(kind);
    if (typeCard === 'ticket') await this.ticketSignIn.paymentTicket();
    else {
      const { AddCardModal } = await import('../add-card/add-card.modal');
      await AddCardModal.open(this.modalController, typeCard);
    }
  }

  protected openFrequency(marketId: Market['id']): Promise<void> {
    return this.asking.run(async () => {
      const { FrequencyModal } = await import('../frequency/frequency.modal');
      const frequency = await FrequencyModal.open(this.modalController, marketId);
      if (frequency !== undefined) this.payment().chooseFrequency(frequency);
    });
  }

  protected advanceStep(): Promise<void> {
    this.haptics.notification('success');
    return this.asking.run(() => this.goOn());
  }

  private async goOn(): Promise<void> {
    if (this.kind() === 'credit-card' && !(await this.selectInstallmentCreditCard())) return;
    if (this.kind() === 'voucher' && !(await this.selectInstallmentVR())) return;
    if (this.pageChangePayment()) await this.selectOfProduct();
    else this.changeNextStep.emit();
  }

  private async selectInstallmentCreditCard(): Promise<boolean> {
    const payment = this.payment();
    const reads = this.reads();
    if (reads && !(await reads.readInstallments())) return false;
    if (reads && !reads.installmentApi()) {
      void this.alertsService.showToast(
        'Não foi possível carregar as parcelas. Tente novamente.',
        'errorToast',
      );
      return false;
    }
    const { PaymentOrderModal } = await import('../payment-order/payment-order.modal');
    const answer = await PaymentOrderModal.open(this.modalController, {
      cardValueCVV: payment.cardValueCVV(),
      installmentsList: payment.installmentsList(),
      installmentSelected: payment.installmentSelected(),
    });
    if (answer) payment.chooseInstallments(answer.installmentSelected, answer.cardValueCVV);
    return !!answer;
  }

  private async selectInstallmentVR(): Promise<boolean> {
    const payment = this.payment();
    const card = payment.chosenMethods().voucher;
    if (!card) return false;
    const { PaymentOrderVrModal } = await import('../payment-order/payment-order-vr.modal');
    const installments = await PaymentOrderVrModal.open(this.modalController, {
      cardVRPaymentSelected: card,
      installmentsList: payment.installmentsList(),
      installmentSelected: payment.installmentSelected(),
    });
    if (installments) payment.chooseInstallments(installments);
    return !!installments;
  }

  private async selectOfProduct(): Promise<void> {
    const { OfProductModal } = await import('../../cart/of-product/of-product.modal');
    const exchangeProduct = await OfProductModal.open(this.modalController);
    if (exchangeProduct) this.doChangePayment.emit(exchangeProduct);
  }

  private async askForBillet(): Promise<void> {
    const read = () =>
      this.userService.getSalesForceDeadlines(
        this.market()?.external_code ?? '',
        this.cart().products_lines_ids,
      );
    try {
      const deadlines = await this.loading.during(read, 'Carregando...');
      if (deadlines.length > 0) this.billetSelected.emit();
      else void this.alertsService.showToast('Opção boleto não disponível para este pedido');
    } catch {
      void this.alertsService.showToast('Ocorreu algum erro no servidor tente novamente em alguns minutos');
    }
  }
}
