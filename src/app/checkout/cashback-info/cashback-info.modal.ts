import { Component } from '@angular/core';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

@Component({
  selector: 'vendaro-payment-cashback-info-modal',
  imports: [SheetComponent],
  template: `
    <app-sheet heading="Informações sobre pagamento usando o saldo da Carteira Digital">
      <div class="v-empty">
        <img src="assets/imgs/icons/info-cash-2.png" alt="" />
        <p>
          Você poderá utilizar o seu saldo para realizar apenas o pagamento dos produtos. As taxas de serviço
          e de delivery serão cobradas por outro método de pagamento.
        </p>
      </div>
    </app-sheet>
  `,
})
export class CashbackInfoModal {
  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: CashbackInfoModal });
  }
}
