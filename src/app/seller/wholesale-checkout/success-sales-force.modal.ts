import { Component, input } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { leaveForOrders } from '../../checkout/success/after-order';
import { nextModal } from '../../device/page-entries';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';

addIcons({ closeOutline });

/** Tells of a placed wholesale order, and leads to it. It reads the same for a salesperson and for a customer. */
@Component({
  selector: 'app-success-sales-force, app-success-sales-force-customer',
  imports: [ButtonComponent, IonButtons, IonContent, IonHeader, IonIcon, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="end">
          <button type="button" class="v-icon-btn" aria-label="Fechar" (click)="close()">
            <ion-icon name="close-outline" aria-hidden="true" />
          </button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content class="v-on-ground">
      <div class="page">
        <section class="v-card thanks">
          <img src="./assets/imgs/checkout/check-payment.png" alt="" />
          <h1>O pedido foi realizado com sucesso.</h1>
          <p>Informaremos o status do seu pedido através de SMS ou WhatsApp.</p>
          <p><strong>Ficou alguma dúvida? Entre em contato com o nosso SAC!</strong></p>
          <vendaro-button action="Acompanhar pedido" (click)="goToOrderDetail()" />
          <p>Gostaria de sugerir algum produto?<br /><strong>Sugerir item</strong></p>
        </section>
      </div>
    </ion-content>
  `,
  styleUrl: '../../checkout/success/success.scss',
})
export class SuccessSalesForceModal {
  readonly orderId = input.required<number>();

  constructor(
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  /** The modal, once it covers the checkout; undefined if it was closed before. */
  static open(modals: ModalController, orderId: number): Promise<Element | undefined> {
    const shown = nextModal();
    const closed = openModal<undefined>(modals, {
      component: SuccessSalesForceModal,
      componentProps: { orderId },
    });
    return Promise.race([shown, closed]);
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }

  /** Leaves the checkout, and with it this modal. */
  protected goToOrderDetail(): Promise<void> {
    return leaveForOrders(this.navController, String(this.orderId()));
  }
}
