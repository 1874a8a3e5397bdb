/*
 * Shows a sheet in which the customer types the security code and picks a number of instalments.
 * The sheet keeps no copy of its own: the template reads the signals of the order that the opener
 * passes in, and each pick is written back to them. While the list of instalments is loading, has
 * failed or is empty, a spinner, a retry or a notice stands inside the form.
 */
import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import {
  type CvvAndInstallments,
  CvvAndInstallmentsComponent,
} from '../../checkout/cvv-and-installments.component';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { CheckoutSalesforceCustomerService } from './checkout-salesforce-customer.service';

/** Asks for the card's security code and the number of instalments, and gives both to the order. */
@Component({
  selector: 'installments-select-modal',
  imports: [CvvAndInstallmentsComponent, IonSpinner, LoadFailedComponent, SheetComponent],
  template: `
    @let read = order().installmentsRead;
    @let given = order().installmentFormData();
    <app-sheet heading="Informe o CVV do cartão">
      <app-cvv-and-installments
        [cardValueCVV]="given.cvv"
        [installmentSelected]="order().installments()"
        [installmentsList]="order().installmentsList()"
        (picked)="selectInstallment($event)"
        (confirmed)="advance($event)"
      >
        @if (read.isLoading()) {
          <ion-spinner aria-label="Carregando" />
        } @else if (read.error()) {
          <app-load-failed (retry)="read.reload()" />
        } @else if (order().installmentsList().length === 0) {
          <p class="v-note is-amber">Este pedido não pode ser pago com cartão de crédito.</p>
        }
      </app-cvv-and-installments>
    </app-sheet>
  `,
})
export class InstallmentsSelectModal {
  readonly order = input.required<CheckoutSalesforceCustomerService>();

  constructor(private readonly modalController: ModalController) {}

  /** True when the customer goes on to the review. */
  static open(modals: ModalController, order: CheckoutSalesforceCustomerService): Promise<true | undefined> {
    // Undefined means that the sheet was closed without confirming. Picks made before that remain
    // in the order, as they are written when they happen and not on closing.
    return openModal(modals, { component: InstallmentsSelectModal, componentProps: { order } });
  }

  protected selectInstallment({
    installmentSelected,
    cardValueCVV,
    valid,
  }: CvvAndInstallments & { valid: boolean }): void {
    this.order().installmentFormData.set({ installment: installmentSelected, cvv: cardValueCVV, valid });
  }

  protected async advance(answer: CvvAndInstallments): Promise<void> {
    // The answer is stored as valid before the sheet closes, so the opener already finds the code
    // and the count in the order when its promise resolves with true.
    this.selectInstallment({ ...answer, valid: true });
    await this.modalController.dismiss(true);
  }
}
