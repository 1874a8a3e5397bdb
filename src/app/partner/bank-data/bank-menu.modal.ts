import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

addIcons({ chevronForwardOutline });

/** What a partner can do with his account. */
@Component({
  selector: 'vendaro-action-sheet-modal-bank',
  imports: [IonIcon, SheetComponent],
  template: `
    <app-sheet heading="Dados bancários" closable="false">
      <button type="button" class="v-line" (click)="answer(true)">
        <img src="assets/imgs/icons/default-icon.svg" width="22" height="22" alt="" />
        Editar dados bancários
        <ion-icon name="chevron-forward-outline" aria-hidden="true" />
      </button>
      <button type="button" class="v-line" (click)="answer(false)">
        <img src="assets/imgs/icons/cancel-icon.svg" width="22" height="22" alt="" />
        Cancelar
        <ion-icon name="chevron-forward-outline" aria-hidden="true" />
      </button>
    </app-sheet>
  `,
})
export class BankMenuModal {
  constructor(private readonly modalController: ModalController) {}

  /** True when he wants to edit it. */
  static async open(modals: ModalController): Promise<boolean> {
    const options = { component: BankMenuModal, cssClass: 'action-sheet-no-header' };
    return (await openModal<boolean>(modals, options)) === true;
  }

  protected async answer(editBank: boolean): Promise<void> {
    await this.modalController.dismiss(editBank);
  }
}
