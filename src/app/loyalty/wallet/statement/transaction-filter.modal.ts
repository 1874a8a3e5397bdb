/*
 * Lays out a sheet with two date fields and a button, and can open itself as a modal. The class
 * holds no state for the dates.
 */
import { Component } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { SheetComponent } from '../../../shell/widgets/sheet.component';

/** No screen opens it yet: a sample of the statement's filter by dates, which filters nothing. */
@Component({
  selector: 'vendaro-cashback-modal-transaction-filter',
  imports: [ButtonComponent, IonInput, SheetComponent],
  template: `
    <app-sheet heading="Filtrar">
      <div class="v-stack">
        <ion-input class="v-field" type="date" label="De:" labelPlacement="stacked" />
        <ion-input class="v-field" type="date" label="Até:" labelPlacement="stacked" />
        <vendaro-button action="Filtrar" />
      </div>
    </app-sheet>
  `,
})
export class TransactionFilterModal {
  /**
   * The promise carries no value, so a caller gets neither date back. An answer would need another
   * return type here and a `dismiss` that hands it over.
   */
  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: TransactionFilterModal });
  }
}
