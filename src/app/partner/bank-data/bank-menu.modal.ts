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
    <app-sheet heading="Dados bancários">
      <button type="button" class="v-line" (click)="edit()">
        <img src="assets/imgs/icons/default-icon.svg" width="22" height="22" alt="" />
        Editar dados bancários
        <ion-icon name="chevron-forward-outline" aria-hidden="true" />
      </button>
    </app-sheet>
  `,
})
export class BankMenuModal {
  constructor(private readonly modalController: ModalController) {}

  /** True when the partner wants to edit his account. */
  static async open(modals: ModalController): Promise<boolean> {
    const options = { component: BankMenuModal, cssClass: 'action-sheet-no-header' };
    return (await openModal<boolean>(modals, options)) === true;
  }

  protected async edit(): Promise<void> {
    await this.modalController.dismiss(true);
  }
}
