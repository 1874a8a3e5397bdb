import { Component, signal } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { PartnerPayment } from '../order.model';

/** Asks a partner how his buyer is going to pay. */
@Component({
  selector: 'app-modal-handle-method-payment',
  imports: [ButtonComponent, SheetComponent],
  template: `
    <app-sheet heading="Escolha a forma de pagamento" closable="false">
      <div class="v-stack">
        <div class="options">
          @for (option of options; track option.value) {
            @let chosen = option.value === selectedOption();
            <button
              type="button"
              class="v-pick"
              [class.is-on]="chosen"
              [attr.aria-pressed]="chosen"
              (click)="selectedOption.set(option.value)"
            >
              <img [src]="option.picture" alt="" width="24" height="24" />
              <b>{{ option.label }}</b>
            </button>
          }
        </div>
        <p class="v-muted">
          Enviamos um link por sms ou email para o seu cliente realizar o pagamento de finalizar o pedido
        </p>
        <vendaro-button action="Avançar" (click)="confirm()" />
      </div>
    </app-sheet>
  `,
  styles: `
    .options {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(8.5rem, 1fr));
      gap: var(--v-3);
    }
    .v-pick {
      flex-direction: column;
      padding-block: var(--v-4);
      text-align: center;
    }
  `,
})
export class HandleMethodPaymentModal {
  protected readonly options = [
    { value: 'link', label: 'Link de pagamento', picture: 'assets/imgs/icons/chains.png' },
    { value: 'pickup', label: 'Pagamento presencial', picture: 'assets/imgs/icons/payment-pickup.svg' },
  ] as const;
  protected readonly selectedOption = signal<PartnerPayment>('link');

  constructor(private readonly modalController: ModalController) {}

  /** Undefined only when the page is left meanwhile. */
  static open(modals: ModalController): Promise<PartnerPayment | undefined> {
    const component = HandleMethodPaymentModal;
    return openModal(modals, { component, cssClass: 'modal-list-payment', backdropDismiss: false });
  }

  protected async confirm(): Promise<void> {
    await this.modalController.dismiss(this.selectedOption());
  }
}
