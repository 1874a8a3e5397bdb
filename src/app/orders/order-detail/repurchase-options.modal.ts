import { Component, input } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';

type RepurchaseOption = 'same-customer' | 'change-customer';

/** Asks for whom a sale is made again. */
@Component({
  selector: 'app-modal-repurchase-options',
  imports: [ButtonComponent, ButtonEmptyComponent, SheetComponent],
  template: `
    <app-sheet heading="Escolha o cliente para o novo pedido">
      <div class="v-stack">
        <p class="v-muted">
          Deseja continuar o processo de compra utilizando os dados do cliente atual{{
            hasCustomers() ? ' ou se prefere selecionar um novo cliente da sua base de dados.' : '?'
          }}
        </p>
        <vendaro-button action="Manter o mesmo cliente do pedido" (click)="answer('same-customer')" />
        @if (hasCustomers()) {
          <vendaro-button-empty action="Escolher outro cliente" (click)="answer('change-customer')" />
        }
      </div>
    </app-sheet>
  `,
})
export class RepurchaseOptionsModal {
  /** Only a salesperson has other customers to choose from. */
  readonly hasCustomers = input.required<boolean>();

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController, hasCustomers: boolean): Promise<RepurchaseOption | undefined> {
    return openModal(modals, {
      component: RepurchaseOptionsModal,
      componentProps: { hasCustomers },
      cssClass: 'repurchase-options-modal',
    });
  }

  protected async answer(option: RepurchaseOption): Promise<void> {
    await this.modalController.dismiss(option);
  }
}
