/*
 * Shows a sample receipt in a sheet, with store, dates, coupon number, items and total all written
 * into the template, and can open itself as a modal.
 */
import { Component } from '@angular/core';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { SheetComponent } from '../../../shell/widgets/sheet.component';

/** No screen opens it yet: a sample of the receipt behind a credit, whose items the wallet's server doesn't tell. */
@Component({
  selector: 'vendaro-cashback-modal-transaction-details',
  imports: [SheetComponent],
  template: `
    <app-sheet heading="Borcelo Centro">
      <div class="v-stack">
        <p>Data da Compra: 10/03/2026</p>
        <p>Crédito disponível em: 12/03/2026</p>
        <p><b>Detalhes do Cupom:</b> 004410</p>
        <dl class="v-sum">
          @for (line of [1, 2, 3, 4, 5]; track line) {
            <div>
              <dt>1x Arroz branco <span class="v-small">10001</span></dt>
              <dd>R$ 2,00</dd>
            </div>
          }
          <div class="is-total">
            <dt>Total:</dt>
            <dd>R$ 10,00</dd>
          </div>
        </dl>
      </div>
    </app-sheet>
  `,
})
export class TransactionDetailsModal {
  /**
   * Takes no transaction, since the template binds no data of a credit. The total is plain text
   * too: five rows of R$ 2,00 make R$ 10,00, but a longer array would add rows and leave the total
   * as it is.
   */
  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: TransactionDetailsModal });
  }
}
