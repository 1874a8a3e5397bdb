/*
 * Offers the kinds of card as buttons in a sheet and leads from the tapped one to the form for
 * adding it. The opener's flag decides whether credit cards are on offer. The sheet stays open
 * beneath the form and closes after it, so the opener's promise covers both steps.
 */
import { Component, computed, input } from '@angular/core';
import { CardBrandComponent } from '../../checkout/card-brand.component';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

const paymentTypes = [
  { type: 'credit-card', name: 'Cartão de Crédito', brand: 'card-outline' },
  { type: 'vr-card', name: 'VR Benefícios', brand: 'vr' },
] as const;

/** No screen opens it yet: asks which kind of card is to be added, and opens its form. */
@Component({
  selector: 'vendaro-payment-select-type',
  imports: [CardBrandComponent, SheetComponent],
  template: `
    <app-sheet heading="Selecione o meio de pagamento:">
      <div class="v-stack">
        @for (option of options(); track option.type) {
          <button type="button" class="v-pick" (click)="add(option.type)">
            <app-card-brand [card]="option" /><b>{{ option.name }}</b>
          </button>
        }
      </div>
    </app-sheet>
  `,
})
export class PaymentSelectTypeModal {
  readonly isCheckout = input(false);

  /**
   * In a checkout only 'vr-card' is left; otherwise both kinds are, in the order of the table.
   */
  protected readonly options = computed(() =>
    paymentTypes.filter(({ type }) => type !== 'credit-card' || !this.isCheckout()),
  );
  private readonly adding = oneAtATime();

  constructor(private readonly modalController: ModalController) {}

  /** However it closes, the opener reads the saved methods again. */
  static open(modals: ModalController, isCheckout = false): Promise<void> {
    return openModal(modals, {
      component: PaymentSelectTypeModal,
      componentProps: { isCheckout },
      cssClass: 'action-select-payment-type',
    });
  }

  protected add(type: (typeof paymentTypes)[number]['type']): Promise<void> {
    return this.adding.run(async () => {
      // Imported on the first tap, so that the form's code is not loaded with this sheet.
      const { AddCardModal } = await import('../../checkout/add-card/add-card.modal');
      await AddCardModal.open(this.modalController, type);
      // Runs only after the form has closed. If the import or the form fails, the sheet stays
      // open.
      await this.modalController.dismiss();
    });
  }
}
