import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { close } from 'ionicons/icons';
import { openModal } from '../../shell/core/open-modal';

addIcons({ close });

/** No distribution centre serves the address that the customer chose. */
@Component({
  selector: 'vendaro-no-service-region',
  imports: [IonButton, IonIcon],
  template: `
    <div class="v-sheet-body">
      <div class="v-sheet-head">
        <span></span>
        <button type="button" class="v-icon-btn" aria-label="Fechar" (click)="dismiss(false)">
          <ion-icon name="close" aria-hidden="true" />
        </button>
      </div>
      <div class="v-empty">
        <img src="assets/imgs/not-delivered.svg" alt="" />
        <b>Infelizmente ainda não atendemos neste endereço!</b>
        <span>Estamos trabalhando nisso e em breve atenderemos sua região</span>
        <ion-button expand="block" (click)="dismiss(true)">Adicionar novo endereço</ion-button>
      </div>
    </div>
  `,
})
export class NoServiceRegionModal {
  constructor(private readonly modalController: ModalController) {}

  /** Whether the customer wants to add another address. */
  static async open(modals: ModalController): Promise<boolean> {
    const answer = await openModal<boolean>(modals, {
      component: NoServiceRegionModal,
      cssClass: ['v-sheet', 'no-service-modal'],
    });
    return answer ?? false;
  }

  protected dismiss(addAddress: boolean): Promise<boolean> {
    return this.modalController.dismiss(addAddress);
  }
}
