import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';

addIcons({ chevronBackOutline });

/** Keeps the place of the wholesale customer picker, which comes with the salesperson's own area. */
@Component({
  selector: 'app-customer-modal',
  imports: [IonContent, IonHeader, IonIcon, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <button slot="start" type="button" class="v-icon-btn" aria-label="Voltar" (click)="dismiss()">
          <ion-icon name="chevron-back-outline" aria-hidden="true" />
        </button>
        <ion-title>Clientes</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
})
export class CustomerModal {
  constructor(private readonly modalController: ModalController) {}

  protected dismiss(): Promise<boolean> {
    return this.modalController.dismiss();
  }
}
