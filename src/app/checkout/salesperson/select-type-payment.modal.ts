/*
 * Offers a salesperson two ways for his customer to pay, a payment link or a bank slip, and closes
 * with the value of the confirmed one. The choosing itself is left to `PaymentChoiceComponent`.
 */
import { Component } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import type { SalespersonPayment } from '../order.model';
import { PaymentChoiceComponent } from '../payment-choice.component';

/** Asks a salesperson how his customer is going to pay. */
@Component({
  selector: 'app-select-type-payment-modal',
  imports: [PaymentChoiceComponent],
  template: `
    <app-payment-choice [options]="options" (confirmed)="confirm($event)">
      Você pode pagar suas compras de forma rápida e conveniente usando cartão de crédito, PIX ou vale
      alimentação.
    </app-payment-choice>
  `,
})
export class SelectTypePaymentModal {
  /**
   * `as const` keeps each value a literal type instead of a plain string. The review step compares
   * with 'boleto', so a changed value has to change there as well.
   */
  protected readonly options = [
    { value: 'link de pagamento', label: 'Link de pagamento', picture: 'assets/imgs/icons/chains.png' },
    { value: 'boleto', label: 'Pagamento via boleto', picture: 'assets/imgs/icons/boleto.svg' },
  ] as const;

  constructor(private readonly modalController: ModalController) {}

  /** Undefined only when the page is left meanwhile. */
  static open(modals: ModalController): Promise<SalespersonPayment | undefined> {
    const component = SelectTypePaymentModal;
    // A tap beside the sheet doesn't close it, so the question can't be skipped that way.
    return openModal(modals, { component, cssClass: 'modal-list-payment', backdropDismiss: false });
  }

  protected async confirm(payment: SalespersonPayment): Promise<void> {
    await this.modalController.dismiss(payment);
  }
}
