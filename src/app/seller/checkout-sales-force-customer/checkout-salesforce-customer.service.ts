import { computed, Injectable, resource } from '@angular/core';
import type { PaymentDeadline } from '../../account/user.model';
import type { Cart } from '../../cart/cart.model';
import { CartService } from '../../cart/cart.service';
import type { CheckoutRequest } from '../../cart/checkout-request.model';
import { KnownAnswer } from '../../checkout/known-answer';
import { makeInstallmentsList } from '../../checkout/make-installments-list';
import type { PaymentEntry, SavedCard } from '../../checkout/payment.model';
import { PaymentService } from '../../checkout/payment.service';
import { pixPlacedText } from '../../checkout/purchase.service';
import { valueOf } from '../../checkout/read-value';
import { PageStoreService } from '../../device/page-store.service';
import { AddressService } from '../../location/address.service';
import type { MarketId } from '../../markets/market.model';
import { PriceVariationService } from '../../products/price-variation.service';
import { logFailure } from '../../shell/core/log-failure';
import { waitedFor } from '../../shell/core/waited-for';
import { type PaymentKind, paymentKinds } from '../wholesale-checkout/payment-kinds';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';

interface InstallmentFormData {
  installment?: number;
  /** In memory only. */
  cvv: string;
  valid: boolean;
}

const untyped: InstallmentFormData = { cvv: '', valid: false };

/** The order that a customer of the sales force is placing for his own company. Its page provides it. */
@Injectable()
export class CheckoutSalesforceCustomerService {
  private readonly cardsRead = resource({
    params: this.checkout.visit,
    loader: () => waitedFor(this.paymentService.get()).catch(logFailure('Saved methods')),
  });
  private readonly mostInstallments = new KnownAnswer(
    ({ marketId, ...goods }: Pick<Cart, 'total_price' | 'items'> & { marketId: MarketId }) =>
      this.paymentService.getInstallments(marketId, goods),
  );
  readonly installmentsRead = resource({
    params: this.checkout.priced,
    loader: ({ params: { market, cart } }) =>
      this.mostInstallments.read({
        marketId: market.id,
        total_price: cart.total_price,
        items: cart.items,
      }),
  });
  /** Its default address goes with the order. */
  readonly addressesRead = resource({
    params: this.checkout.visit,
    loader: async () => {
      const { addressList } = this.addressService;
      return addressList.length > 0 ? addressList : (await waitedFor(this.addressService.get())).results;
    },
  });

  readonly installmentsList = computed(() =>
    makeInstallmentsList(
      valueOf(this.installmentsRead)?.['cielo'],
      this.checkout.priced() ? this.checkout.totals().display_total : 0,
    ),
  );
  readonly creditCards = computed(() => this.cardsRead.value()?.results ?? []);

  readonly paymentSelected = this.checkout.choice<PaymentKind>(paymentKinds[0]);
  readonly selectedDeadline = this.checkout.choice<PaymentDeadline | undefined>(undefined);
  readonly installmentFormData = this.checkout.choice(untyped);
  private readonly chosenCard = this.checkout.choice<SavedCard | undefined>(undefined);
  /** Never a voucher, which would be sent as a credit card. */
  readonly selectedCreditCard = computed(
    () =>
      this.chosenCard() ??
      this.creditCards().find((card) => card.default && ['cielo', 'quelvi'].includes(card.provider)),
  );

  /** Those chosen, as far as the store still allows them; none where it takes no card for these goods. */
  readonly installments = computed(() => {
    const { installment } = this.installmentFormData();
    const limits = valueOf(this.installmentsRead);
    return installment && limits ? Math.min(installment, limits['cielo'] ?? 0) : installment;
  });

  /** None while the chosen kind still lacks something. It names the cart's whole price: discounts are the server's. */
  readonly payment = computed<PaymentEntry | undefined>(() => {
    const amount = this.checkout.basis().cart.total_price;
    const { type } = this.paymentSelected();
    if (type === 'pix') return { amount, installments: 1, provider: type, type };
    if (type === 'boleto_borcelo') {
      const term = this.selectedDeadline();
      return term && { amount, installments: term.id, payment_deadline: term.idAgente, provider: type, type };
    }
    const card = this.selectedCreditCard();
    const { cvv, valid } = this.installmentFormData();
    const installments = this.installments();
    if (!card || !valid || !installments) return undefined;
    return { ...card, cvv, amount, installments, provider: 'cielo', type: 'card' };
  });

  constructor(
    private readonly checkout: WholesaleCheckout,
    private readonly paymentService: PaymentService,
    private readonly addressService: AddressService,
    private readonly cartService: CartService,
    private readonly priceVariationService: PriceVariationService,
    private readonly pageStore: PageStoreService,
  ) {
    checkout.follow({
      isReading: () => this.paymentSelected().type === 'credit-card' && this.installmentsRead.isLoading(),
      installments: () => this.payment()?.installments,
    });
  }

  /** The payment step always starts from the card. */
  startPayment(): void {
    this.paymentSelected.set(paymentKinds[0]);
    this.checkout.step.set(2);
  }

  /** Code and instalments belong to the card that they were given for. */
  chooseCard(card: SavedCard): void {
    if (card.id !== this.selectedCreditCard()?.id) this.forgetCode();
    this.chosenCard.set(card);
  }

  forgetCode(): void {
    this.installmentFormData.set(untyped);
  }

  /** The first term, unless one was chosen before: that one counts only while it is on offer. */
  takeListedDeadline(list: PaymentDeadline[] | undefined): void {
    if (list)
      this.selectedDeadline.update((held) => (held ? list.find(({ id }) => id === held.id) : list.at(0)));
  }

  async buy(leadOn: (orderId: number) => Promise<unknown>): Promise<void> {
    const addresses = valueOf(this.addressesRead);
    const payment = this.payment();
    if (!addresses) return;
    const request = (paid: PaymentEntry): CheckoutRequest => ({
      cart: this.checkout.basis().cart.id,
      deliveryType: 'delivery',
      delivery_option: 1,
      addressId: addresses.find((address) => address.default)?.id,
      payments: [paid],
      occurence_action: '',
      is_nf_requested: true,
      cpf_on_invoice: true,
      platform: this.checkout.platform,
    });
    const orderId =
      payment &&
      (await this.checkout.place({
        message: 'Finalizando pedido...',
        leadOn,
        send: () => this.cartService.checkout(request(this.payment() ?? payment)),
        answerOf: ({ id }) => id,
        placedText: payment.type === 'pix' ? pixPlacedText : undefined,
        cleanUp: [
          () => this.installmentFormData.update((data) => ({ ...data, ...untyped })),
          () => this.pageStore.remove('segmented_campaign'),
          () => this.priceVariationService.removeCustomPriceProducsCart(),
        ],
      }));
    // A new reading may have taken away the way to pay that was chosen.
    if (!orderId && !this.payment() && this.checkout.step() === 3) this.checkout.step.set(2);
  }
}
