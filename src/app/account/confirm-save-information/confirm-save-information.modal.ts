import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';

addIcons({ closeOutline });

/** Asks what becomes of an edited phone number that isn't saved yet, before a code is sent to it. */
@Component({
  selector: 'vendaro-confirm-save-information-modal',
  imports: [ButtonComponent, IonIcon],
  template: `
    <div class="v-sheet-body">
      <div class="v-sheet-head">
        <h2>Atualização de Telefone</h2>
        <button type="button" class="v-icon-btn" aria-label="Fechar" (click)="close(false)">
          <ion-icon name="close-outline" aria-hidden="true" />
        </button>
      </div>
      <div class="v-stack">
        <p class="v-muted">Existem alterações de contato que não foram salvas.<br />Desaja salvá-las ?</p>
        <vendaro-button action="Salvar alterações" (click)="close(true)" />
        <button type="button" class="v-link" (click)="close(false)">Continuar Editando</button>
      </div>
    </div>
  `,
})
export class ConfirmSaveInformationModal {
  constructor(private readonly modalController: ModalController) {}

  /** Whether the changes are to be saved. */
  static async open(modals: ModalController): Promise<boolean> {
    const save = await openModal<boolean>(modals, {
      component: ConfirmSaveInformationModal,
      cssClass: 'v-sheet',
    });
    return !!save;
  }

  protected async close(save: boolean): Promise<void> {
    await this.modalController.dismiss(save);
  }
}
