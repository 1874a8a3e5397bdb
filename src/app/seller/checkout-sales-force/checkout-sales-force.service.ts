import { computed, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import type { PaymentDeadline } from '../../account/user.model';
import { CartService } from '../../cart/cart.service';
import { cellphoneMask, contactControls } from '../../checkout/contact-form';
import { PriceVariationService } from '../../products/price-variation.service';
import { digitsOf } from '../../shell/form/field-format';
import { type WholesalePayment, paymentKinds } from '../wholesale-checkout/payment-kinds';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';

/** The sale that a salesperson is closing at a distribution centre. Its page provides it. */
@Injectable()
export class CheckoutSalesForceService {
  readonly paymentSelected = this.checkout.choice<WholesalePayment>(paymentKinds[0]);
  readonly selectedDeadline = this.checkout.choice<PaymentDeadline | undefined>(undefined);
  readonly sellerFormGroup = new FormGroup(contactControls());
  private readonly contactStatus = toSignal(this.sellerFormGroup.statusChanges);
  /** A bank slip needs its term; a link and a Pix code need somewhere to be sent. */
  private readonly hasPayment = computed(() =>
    this.paymentSelected().type === 'boleto_borcelo'
      ? !!this.selectedDeadline()
      : this.contactStatus() === 'VALID',
  );
  /** Whether the button of the shown step can be used. */
  readonly formIsValid = computed(() => {
    const step = this.checkout.step();
    if (step === 1) return true;
    if (step === 2) return this.hasPayment();
    return this.hasPayment() && this.checkout.taxes.hasValue();
  });

  /** Set once the sale is placed. */
  private readonly orderId = this.checkout.choice<number | undefined>(undefined);

  constructor(
    private readonly checkout: WholesaleCheckout,
    private readonly cartService: CartService,
    private readonly priceVariationService: PriceVariationService,
  ) {}

  /** Opens the payment step, which always starts from the card and the contact in the customer's record. */
  startPayment(): void {
    const { phone, email } = this.checkout.basis().customer;
    this.paymentSelected.set(paymentKinds[0]);
    this.sellerFormGroup.reset({
      cellphone: cellphoneMask(phone ?? ''),
      email: email ?? '',
    });
    // The sale can't go on without a contact, so what the record lacks is marked at once.
    this.sellerFormGroup.markAllAsTouched();
    this.checkout.step.set(2);
  }

  /** Keeps the chosen term of a bank slip if a newly read list still offers it. */
  keepListedDeadline(terms: PaymentDeadline[] | undefined): void {
    if (!terms) return;
    this.selectedDeadline.update((chosen) => terms.find(({ id }) => id === chosen?.id));
  }

  /** Places the sale and has `showOrder` tell of it. After that, another tap only tells of it again. */
  async sell(showOrder: (orderId: number) => Promise<Element | undefined>): Promise<void> {
    const placedId = this.orderId();
    if (placedId !== undefined) return void (await showOrder(placedId));
    if (!this.formIsValid()) return;
    const { id } = this.checkout.basis().cart;
    const byLink = this.paymentSelected().type === 'credit-card';
    await this.checkout.place({
      message: 'Finalizando venda...',
      leadOn: ({ order_id }) => {
        this.orderId.set(order_id);
        return showOrder(order_id);
      },
      confirm: () => {
        const request = this.request();
        const send = () =>
          byLink
            ? this.cartService.salesForceSellerCheckoutCartLink(id, request)
            : this.cartService.salesForceSellerCheckout(id, request);
        const { cellphone, email } = this.sellerFormGroup.getRawValue();
        const payment = [this.paymentSelected().label, this.selectedDeadline()?.descricao, cellphone, email];
        return { payment, send };
      },
      answerOf: (order) => ({ order_id: order.id }),
      isSale: true,
      cleanUp: [() => this.priceVariationService.removeCustomPriceProducsCart(id)],
    });
  }

  private request(): object {
    const { customer, external_profile } = this.checkout.basis();
    const { cellphone, email } = this.sellerFormGroup.getRawValue();
    const contact = { initial_phone: digitsOf(cellphone), initial_email: email };
    const buyer = { id_bxcore: customer.external_id, platform: this.checkout.platform };
    const { type } = this.paymentSelected();
    switch (type) {
      case 'credit-card':
        // Only the request for a payment link takes the phone number with its brackets and dash.
        return { ...contact, initial_phone: cellphone, ...buyer };
      case 'pix':
        return { ...contact, ...buyer, payment_data: { installments: 1, type } };
      case 'boleto_borcelo':
        return {
          customer: customer.id,
          send_link: false,
          ...contact,
          delivery_type: 'delivery',
          observation: '',
          seller: external_profile?.external_id,
          ...buyer,
          payment_data: { installments: this.selectedDeadline()?.id, type },
        };
    }
  }
}
