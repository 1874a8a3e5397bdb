import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { warningOutline } from 'ionicons/icons';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import { CodeBoxesComponent } from '../../code-boxes.component';
import type { PurchaseTicket } from '../../draw.model';
import { VoucherFaceComponent } from '../../voucher-face.component';

addIcons({ warningOutline });

/** The code that the customer tells the cashier to spend a voucher. */
@Component({
  selector: 'app-modal-display-code',
  imports: [CodeBoxesComponent, IonIcon, NumberToBRLPipe, SheetComponent, VoucherFaceComponent],
  template: `
    <app-sheet heading="Meu vale-compra">
      <div class="v-stack">
        <app-voucher-face [amount]="voucherToken().valor" />
        <div class="v-note is-amber">
          <ion-icon name="warning-outline" aria-hidden="true" />
          <p>O valor total deve ser usado em uma <b>única compra!</b></p>
        </div>
        <app-code-boxes [code]="voucherToken().codAutorizacao" />
        <p class="use">
          Use seu <b>código vale-compra</b> no caixa <br />da loja física participante para pagar <br />
          <b>até R$ {{ voucherToken().valor | numberToBRL }}</b> de sua próxima compra.
        </p>
      </div>
    </app-sheet>
  `,
  styles: '.use { text-align: center }',
})
export class DisplayCodeModal {
  readonly voucherToken = input.required<PurchaseTicket>();

  static open(modals: ModalController, voucherToken: PurchaseTicket): Promise<void> {
    return openModal(modals, {
      component: DisplayCodeModal,
      componentProps: { voucherToken },
      cssClass: 'display-code-modal',
    });
  }
}
