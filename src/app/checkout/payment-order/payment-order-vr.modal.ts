import { Component, input, linkedSignal } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { CardNumberPipe } from '../../shell/widgets/card-number.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { CardBrandComponent } from '../card-brand.component';
import { InstallmentTilesComponent } from '../installment-tiles.component';
import type { InstallmentOption, SavedCard } from '../payment.model';

/** Asks for a VR card's number of instalments. */
@Component({
  selector: 'vendaro-payment-order-vr',
  imports: [ButtonComponent, CardBrandComponent, InstallmentTilesComponent, CardNumberPipe, SheetComponent],
  template: `
    <app-sheet heading="Opções de parcelamento">
      <div class="v-stack">
        <div class="v-row v-num">
          <app-card-brand [card]="{ brand: 'vr' }" />
          {{ cardVRPaymentSelected().card_number | cardNumber }}
        </div>
        <app-installment-tiles
          [installmentsList]="installmentsList()"
          [(selectedInstallment)]="selectedInstallment"
        />
        <vendaro-button action="Avançar" (click)="confirm()" />
      </div>
    </app-sheet>
  `,
})
export class PaymentOrderVrModal {
  readonly cardVRPaymentSelected = input.required<SavedCard>();
  readonly installmentsList = input.required<InstallmentOption[]>();
  readonly installmentSelected = input.required<number>();

  protected readonly selectedInstallment = linkedSignal<number | undefined>(() => this.installmentSelected());

  constructor(private readonly modalController: ModalController) {}

  static open(
    modals: ModalController,
    componentProps: {
      cardVRPaymentSelected: SavedCard;
      installmentsList: InstallmentOption[];
      installmentSelected: number;
    },
  ): Promise<number | undefined> {
    return openModal(modals, { component: PaymentOrderVrModal, componentProps, cssClass: 'modal-checkout' });
  }

  protected async confirm(): Promise<void> {
    await this.modalController.dismiss(this.selectedInstallment());
  }
}
