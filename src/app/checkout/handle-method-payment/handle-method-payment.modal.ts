import { Component } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import type { PartnerPayment } from '../order.model';
import { PaymentChoiceComponent } from '../payment-choice.component';

/** Asks a partner how his buyer is going to pay. */
@Component({
  selector: 'app-modal-handle-method-payment',
  imports: [PaymentChoiceComponent],
  template: `
    <app-payment-choice [options]="options" (confirmed)="confirm($event)">
      Enviamos um link por sms ou email para o seu cliente realizar o pagamento de finalizar o pedido
    </app-payment-choice>
  `,
})
export class HandleMethodPaymentModal {
  protected readonly options = [
    { value: 'link', label: 'Link de pagamento', picture: 'assets/imgs/icons/chains.png' },
    { value: 'pickup', label: 'Pagamento presencial', picture: 'assets/imgs/icons/payment-pickup.svg' },
  ] as const;

  constructor(private readonly modalController: ModalController) {}

  /** Undefined only when the page is left meanwhile. */
  static open(modals: ModalController): Promise<PartnerPayment | undefined> {
    const component = HandleMethodPaymentModal;
    return openModal(modals, { component, cssClass: 'modal-list-payment', backdropDismiss: false });
  }

  protected async confirm(payment: PartnerPayment): Promise<void> {
    await this.modalController.dismiss(payment);
  }
}
