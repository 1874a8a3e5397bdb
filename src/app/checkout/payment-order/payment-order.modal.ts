import { Component, input } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { type CvvAndInstallments, CvvAndInstallmentsComponent } from '../cvv-and-installments.component';
import type { InstallmentOption } from '../payment.model';

/** Asks for a credit card's security code and the number of instalments. */
@Component({
  selector: 'vendaro-payment-order',
  imports: [CvvAndInstallmentsComponent, SheetComponent],
  template: `
    <app-sheet heading="Informe o CVV do cartão">
      <app-cvv-and-installments
        [cardValueCVV]="cardValueCVV()"
        [installmentsList]="installmentsList()"
        [installmentSelected]="installmentSelected()"
        (confirmed)="answer($event)"
      />
    </app-sheet>
  `,
})
export class PaymentOrderModal {
  readonly cardValueCVV = input.required<string>();
  readonly installmentsList = input.required<InstallmentOption[]>();
  readonly installmentSelected = input.required<number>();

  constructor(private readonly modalController: ModalController) {}

  static open(
    modals: ModalController,
    componentProps: CvvAndInstallments & { installmentsList: InstallmentOption[] },
  ): Promise<CvvAndInstallments | undefined> {
    return openModal(modals, { component: PaymentOrderModal, componentProps, cssClass: 'modal-checkout' });
  }

  protected async answer(answer: CvvAndInstallments): Promise<void> {
    await this.modalController.dismiss(answer);
  }
}
