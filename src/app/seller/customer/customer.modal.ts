import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../shell/core/modal-controller';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';

/** Keeps the place of the wholesale customer picker, which comes with the salesperson's own area. */
@Component({
  selector: 'app-customer-modal',
  imports: [BackArrowComponent, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <app-back-arrow slot="start" (click)="dismiss()" />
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
