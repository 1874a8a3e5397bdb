import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { closeCircleOutline } from 'ionicons/icons';
import { joined, streetLine } from '../../location/address-lines';
import type { Address } from '../../location/location.model';
import { openModal } from '../../shell/core/open-modal';

addIcons({ closeCircleOutline });

export interface DeleteAnswer {
  action: 'delete' | 'dismiss';
}

/** Asks once more before an address is deleted. */
@Component({
  selector: 'vendaro-action-address-modal',
  imports: [IonButton, IonIcon],
  template: `
    <div class="v-sheet-body v-stack">
      <div class="v-empty">
        <ion-icon name="close-circle-outline" color="danger" size="large" aria-hidden="true" />
        <b>Tem certeza que deseja excluir este endereço?</b>
        <p>{{ text() }}</p>
      </div>
      <ion-button expand="block" fill="outline" (click)="close('dismiss')">CANCELAR</ion-button>
      <ion-button expand="block" fill="clear" color="danger" (click)="close('delete')">EXCLUIR</ion-button>
    </div>
  `,
})
export class DeleteAddressModal {
  readonly item = input.required<Address>();
  protected readonly text = computed(() => joined([streetLine(this.item()), this.item().city], ' - '));

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController, item: Address): Promise<DeleteAnswer | undefined> {
    return openModal(modals, {
      component: DeleteAddressModal,
      componentProps: { item },
      cssClass: ['v-sheet', 'action-address-modal'],
    });
  }

  protected async close(action: DeleteAnswer['action']): Promise<void> {
    await this.modalController.dismiss({ action } satisfies DeleteAnswer);
  }
}
