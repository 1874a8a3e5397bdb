import { computed, Injectable, resource } from '@angular/core';
import type { PaymentDeadline } from '../../account/user.model';
import { CartService } from '../../cart/cart.service';
import type { CheckoutRequest } from '../../cart/checkout-request.model';
import { makeInstallmentsList } from '../../checkout/make-installments-list';
import type { PaymentEntry, SavedCard } from '../../checkout/payment.model';
import { PaymentService } from '../../checkout/payment.service';
import { valueOf } from '../../checkout/read-value';
import { PageStoreService } from '../../device/page-store.service';
import { AddressService } from '../../location/address.service';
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
  readonly installmentsRead = resource({
    params: this.checkout.priced,
    loader: ({ params: { market, cart } }) => waitedFor(this.paymentService.getInstallments(market.id, cart)),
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
      this.checkout.priced()?.cart.total_price ?? 0,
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

  /** None while the chosen kind still lacks something. It names the cart's whole price: discounts are the server's. */
  readonly payment = computed<PaymentEntry | undefined>(() => {
    const amount = this.checkout.basis().cart.total_price;
    const { type } = this.paymentSelected();
    if (type === 'pix') return { amount, installments: 1, provider: type, type };
    if (type === 'boleto_borcelo') {
      const term = this.selectedDeadline();
      return term && { amount, installments: term.id, payment_deadline: term.idAgente, provider: type, type };
    }
    const [card, { cvv, installment, valid }] = [this.selectedCreditCard(), this.installmentFormData()];
    // After another reading the store may offer fewer.
    const most = valueOf(this.installmentsRead)?.['cielo'] ?? Infinity;
    if (!card || !valid || (installment ?? 1) > most) return undefined;
    return { ...card, cvv, amount, installments: installment, provider: 'cielo', type: 'card' };
  });

  constructor(
    private readonly checkout: WholesaleCheckout,
    private readonly paymentService: PaymentService,
    private readonly addressService: AddressService,
    private readonly cartService: CartService,
    private readonly priceVariationService: PriceVariationService,
    private readonly pageStore: PageStoreService,
  ) {}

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
    if (!this.payment() || !addresses) return;
    const request = (): CheckoutRequest => ({
      cart: this.checkout.basis().cart.id,
      deliveryType: 'delivery',
      delivery_option: 1,
      addressId: addresses.find((address) => address.default)?.id,
      payments: [this.payment()].filter((payment) => !!payment),
      occurence_action: '',
      is_nf_requested: true,
      cpf_on_invoice: true,
      platform: this.checkout.platform,
    });
    await this.checkout.place({
      message: 'Finalizando pedido...',
      leadOn,
      send: () => this.cartService.checkout(request()),
      cleanUp: [
        () => this.installmentFormData.update((data) => ({ ...data, ...untyped })),
        () => this.pageStore.remove('segmented_campaign'),
        () => this.priceVariationService.removeCustomPriceProducsCart(),
      ],
    });
  }
}
