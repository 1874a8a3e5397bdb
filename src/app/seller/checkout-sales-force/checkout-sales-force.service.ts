import { computed, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import type { PaymentDeadline } from '../../account/user.model';
import { CartService } from '../../cart/cart.service';
import { contactControls } from '../../checkout/contact-form';
import { PriceVariationService } from '../../products/price-variation.service';
import { digitsOf } from '../../shell/form/field-format';
import { type PaymentKind, paymentKinds } from '../wholesale-checkout/payment-kinds';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';

/** The sale that a salesperson is closing at a distribution centre. Its page provides it. */
@Injectable()
export class CheckoutSalesForceService {
  readonly paymentSelected = this.checkout.choice<PaymentKind>(paymentKinds[0]);
  readonly selectedDeadline = this.checkout.choice<PaymentDeadline | undefined>(undefined);
  readonly sellerFormGroup = new FormGroup(contactControls());
  private readonly contactStatus = toSignal(this.sellerFormGroup.statusChanges);
  /** A bank slip needs its term; a link and a Pix code need somewhere to be sent. */
  private readonly hasPayment = computed(() =>
    this.paymentSelected().type === 'boleto_borcelo'
      ? !!this.selectedDeadline()
      : this.contactStatus() === 'VALID',
  );
  /** Whether the step's button may act. */
  readonly formIsValid = computed(() => {
    const step = this.checkout.step();
    return step === 1 || (this.hasPayment() && (step === 2 || this.checkout.taxes.hasValue()));
  });

  private readonly orderId = this.checkout.choice<number | undefined>(undefined);

  constructor(
    private readonly checkout: WholesaleCheckout,
    private readonly cartService: CartService,
    private readonly priceVariationService: PriceVariationService,
  ) {}

  /** The payment step always starts from the card and the customer's own record. */
  startPayment(): void {
    const { phone, email } = this.checkout.basis().customer;
    this.paymentSelected.set(paymentKinds[0]);
    this.sellerFormGroup.reset({
      cellphone: (phone ?? '').replace(/(\d{2})(\d{5})(\d{4})/, '($1) $2-$3'),
      email: email ?? '',
    });
    // What that record lacks holds the sale back, so it is said at once.
    this.sellerFormGroup.markAllAsTouched();
    this.checkout.step.set(2);
  }

  /** A term that was chosen before counts only while it is on offer. */
  keepListedDeadline(list: PaymentDeadline[] | undefined): void {
    if (list) this.selectedDeadline.update((held) => list.find(({ id }) => id === held?.id));
  }

  /** `tell` shows the order, also when it is asked for again after the sale. */
  async sell(tell: (orderId: number) => Promise<void>): Promise<void> {
    const placed = this.orderId();
    if (placed) return tell(placed);
    if (!this.formIsValid()) return;
    const { id } = this.checkout.basis().cart;
    const byLink = this.paymentSelected().type === 'credit-card';
    await this.checkout.place({
      message: 'Finalizando venda...',
      leadOn: ({ order_id }) => {
        this.orderId.set(order_id);
        return tell(order_id);
      },
      send: () =>
        byLink
          ? this.cartService.salesForceSellerCheckoutCartLink(id, this.request())
          : this.cartService.salesForceSellerCheckout(id, this.request()),
      answerOf: (order) => ({ order_id: order.id }),
      isSale: true,
      cleanUp: [() => this.priceVariationService.removeCustomPriceProducsCart(id)],
    });
  }

  private request(): object {
    const { customer, external_profile } = this.checkout.basis();
    const { cellphone, email: initial_email } = this.sellerFormGroup.getRawValue();
    const contact = { initial_phone: digitsOf(cellphone), initial_email };
    const buyer = { id_bxcore: customer.external_id, platform: this.checkout.platform };
    const { type } = this.paymentSelected();
    switch (type) {
      case 'credit-card':
        return { initial_phone: cellphone, initial_email, ...buyer };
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
