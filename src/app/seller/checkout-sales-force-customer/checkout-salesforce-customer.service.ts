import { computed, Injectable, linkedSignal, resource } from '@angular/core';
import type { PaymentDeadline } from '../../account/user.model';
import { CartService } from '../../cart/cart.service';
import type { CheckoutRequest } from '../../cart/checkout-request.model';
import { cardKindOf } from '../../checkout/card-kind';
import { keptTerm } from '../../checkout/kept-term';
import { makeInstallmentsList } from '../../checkout/make-installments-list';
import type { PaymentEntry, SavedCard } from '../../checkout/payment.model';
import { PaymentService } from '../../checkout/payment.service';
import { pixPlacedText } from '../../checkout/purchase-texts';
import { PageStoreService } from '../../device/page-store.service';
import { AddressService } from '../../location/address.service';
import { awaitsPix } from '../../orders/order-rules';
import { PriceVariationService } from '../../products/price-variation.service';
import { lastValueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { type WholesalePayment, paymentKinds } from '../wholesale-checkout/payment-kinds';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';

/** What the customer gives for a payment by card. */
interface InstallmentFormData {
  installment?: number;
  /** The security code, which is never stored. */
  cvv: string;
  valid: boolean;
}

interface PlacedPurchase {
  orderId: number;
  /** Its code is still to be paid. */
  isPix: boolean;
}

const noCode = { cvv: '', valid: false };

/** The order that a customer of the sales force is placing for his own company. Its page provides it. */
@Injectable()
export class CheckoutSalesforceCustomerService {
  private readonly cardsRead = resource({
    params: this.checkout.visit,
    loader: () => waitedFor(this.paymentService.get()),
  });
  private readonly cards = lastValueOf(this.cardsRead);
  readonly installmentsRead = resource({
    params: this.checkout.goods,
    loader: () => {
      const { market, cart } = this.checkout.basis();
      return waitedFor(this.paymentService.getInstallments(market.id, cart));
    },
  });
  private readonly mostInstallments = lastValueOf(this.installmentsRead, this.checkout.goods);
  /** Of the customer's own addresses the default one goes with the order, where it can be read. */
  private readonly addressesRead = resource({
    params: this.checkout.visit,
    loader: async () => (await waitedFor(this.addressService.get())).results,
  });
  private readonly addresses = lastValueOf(this.addressesRead, this.checkout.visit);

  readonly installmentsList = computed(() =>
    makeInstallmentsList(
      this.mostInstallments()?.['cielo'],
      this.checkout.loaded() ? this.checkout.totals().display_total : 0,
    ),
  );
  readonly creditCards = computed(() => this.cards()?.results ?? []);

  readonly paymentSelected = this.checkout.choice<WholesalePayment>(paymentKinds[0]);
  readonly selectedDeadline = this.checkout.choice<PaymentDeadline | undefined>(undefined);
  private readonly chosenCard = this.checkout.choice<SavedCard | undefined>(undefined);
  /**
   * The card that the customer chose, as long as he has it; else his default one unless that is a voucher. Once shown, it
   * stays, whatever is the default by now.
   */
  readonly selectedCreditCard = linkedSignal<SavedCard | undefined, SavedCard | undefined>({
    source: this.chosenCard,
    computation: (chosen, previous) => {
      const listed = (card?: SavedCard) => this.creditCards().find(({ id }) => id === card?.id);
      // One that was just added may be missing until the list is read again.
      const isAwaited = this.cardsRead.isLoading() || !this.cardsRead.hasValue();
      return (
        listed(chosen) ??
        (isAwaited ? chosen : undefined) ??
        listed(previous?.value) ??
        this.creditCards().find((card) => card.default && cardKindOf(card) === 'credit-card')
      );
    },
  }).asReadonly();
  private readonly codeOwner = computed(
    () => ({ visit: this.checkout.visit(), cardId: this.selectedCreditCard()?.id }),
    { equal: (one, other) => one.visit === other.visit && one.cardId === other.cardId },
  );
  /** For another card, the customer gives code and instalments anew. */
  readonly installmentFormData = linkedSignal<unknown, InstallmentFormData>({
    source: this.codeOwner,
    computation: () => noCode,
  });

  /** The chosen number, or fewer where the store allows no more by now; 0 where it takes no card for these goods. */
  readonly installments = computed(() => {
    const { installment } = this.installmentFormData();
    const limits = this.mostInstallments();
    if (!installment || !limits) return installment;
    return Math.min(installment, limits['cielo'] ?? 0);
  });

  /**
   * What the server is sent of the payment; undefined while that lacks something. The amount is the cart's price without
   * its discounts, which the server takes off itself.
   */
  readonly payment = computed<PaymentEntry | undefined>(() => {
    const amount = this.checkout.basis().cart.total_price;
    const { type } = this.paymentSelected();
    switch (type) {
      case 'pix':
        return { amount, installments: 1, provider: type, type };
      case 'boleto_borcelo': {
        const term = this.selectedDeadline();
        return (
          term && { amount, installments: term.id, payment_deadline: term.idAgente, provider: type, type }
        );
      }
      case 'credit-card': {
        const card = this.selectedCreditCard();
        const { cvv, valid } = this.installmentFormData();
        const installments = this.installments();
        if (!card || !valid || !installments) return undefined;
        return { ...card, cvv, amount, installments, provider: 'cielo', type: 'card' };
      }
    }
  });

  constructor(
    private readonly checkout: WholesaleCheckout,
    private readonly paymentService: PaymentService,
    private readonly addressService: AddressService,
    private readonly cartService: CartService,
    private readonly priceVariationService: PriceVariationService,
    private readonly pageStore: PageStoreService,
  ) {}

  /** Opens the payment step, which always starts from the card. */
  startPayment(): void {
    this.paymentSelected.set(paymentKinds[0]);
    this.checkout.step.set(2);
  }

  chooseCard(card: SavedCard): void {
    if (!this.creditCards().some(({ id }) => id === card.id)) this.cardsRead.reload();
    this.chosenCard.set(card);
  }

  forgetCode(): void {
    this.installmentFormData.set(noCode);
  }

  /** Chooses the first term of a bank slip. A later list keeps the chosen one, if it still offers that. */
  takeListedDeadline(terms: PaymentDeadline[] | undefined): void {
    if (terms) this.selectedDeadline.update((chosen) => keptTerm(terms, chosen));
  }

  /** Places the order. `leadOn` opens the page that follows it. */
  async buy(leadOn: (placed: PlacedPurchase) => Promise<Element | undefined>): Promise<void> {
    const type = this.payment()?.type;
    if (!type) return;
    const { id } = this.checkout.basis().cart;
    const isPix = type === 'pix';
    const placed = await this.checkout.place({
      message: 'Finalizando pedido...',
      leadOn,
      confirm: () => {
        const request = this.request();
        const send = async () => ({ orderId: await this.cartService.checkout(request), isPix });
        return { payment: this.says(), send };
      },
      otherReads: () => ({
        sent: [this.addressesRead],
        // The server checks them in the order itself.
        informing: type === 'card' ? [this.cardsRead, this.installmentsRead] : [],
      }),
      // An order that is found may be that of an earlier tap, paid in another way.
      answerOf: (order) => ({ orderId: order.id, isPix: awaitsPix(order) }),
      placedText: isPix ? pixPlacedText : undefined,
      cleanUp: [
        // The instalments stay: the review still shows them.
        () => this.installmentFormData.update((data) => ({ ...data, ...noCode })),
        () => this.pageStore.remove('segmented_campaign'),
        () => this.priceVariationService.removeCustomPriceProducsCart(id),
      ],
    });
    // What was read again may have ruled out the chosen payment.
    if (!placed && !this.payment() && this.checkout.step() === 3) this.checkout.step.set(2);
  }

  /** What the review says of the payment. */
  private says(): unknown {
    const card = this.payment()?.card_number?.slice(-4);
    return [
      this.paymentSelected().label,
      card,
      this.payment()?.installments,
      this.selectedDeadline()?.descricao,
    ];
  }

  private request(): CheckoutRequest {
    const payment = this.payment();
    return {
      cart: this.checkout.basis().cart.id,
      deliveryType: 'delivery',
      delivery_option: 1,
      addressId: this.addresses()?.find((address) => address.default)?.id,
      payments: payment ? [payment] : [],
      occurence_action: '',
      is_nf_requested: true,
      cpf_on_invoice: true,
      platform: this.checkout.platform,
    };
  }
}
