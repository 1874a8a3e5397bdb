/*
 * Shows an order's verification code in a full-screen modal, once as a QR code and once character
 * by character. Both come from one computed text, so they can't differ. The caller passes the
 * whole order to `open`, and nothing is requested from the server.
 */
import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { QrCodeComponent } from '../../shell/widgets/qr-code.component';
import type { Order } from '../order.model';

/** No screen opens it yet: an order's verification code, to scan or to read out. */
@Component({
  selector: 'orvo-order-receive-modal',
  imports: [ButtonComponent, IonContent, IonFooter, QrCodeComponent],
  template: `
    <ion-content>
      <div class="v-page v-stack">
        <img src="assets/imgs/icons/check.svg" alt="" width="176" height="132" />
        <h2>Para iniciar a retirada e por <br />motivos de segurança:</h2>
        <p>Informe o <b>qrcode</b> ao entregador</p>
        @if (qrcode()) {
          <app-qr-code [data]="qrcode()" />
        }
        <p>Ou o código:</p>
        <p class="code v-row">
          @for (character of qrcode().split(''); track $index) {
            <span>{{ character }}</span>
          }
        </p>
      </div>
    </ion-content>
    <ion-footer>
      <div class="v-dock"><vendaro-button action="Voltar" (click)="close()" /></div>
    </ion-footer>
  `,
  styleUrl: './order-receive.modal.scss',
})
export class OrderReceiveModal {
  /**
   * Required: reading it before a value is set throws. The key in `componentProps` must therefore
   * keep this name.
   */
  readonly order = input.required<Order>();

  /**
   * The code may be a number, which has no `split`, hence the text: 4071 becomes '4071' and four
   * spans. Without a code the text is empty, so the template leaves out the QR code and draws no
   * characters.
   */
  protected readonly qrcode = computed(() => String(this.order().verification_code ?? ''));

  constructor(private readonly modalController: ModalController) {}

  static async open(modals: ModalController, order: Order): Promise<void> {
    await openModal(modals, {
      component: OrderReceiveModal,
      componentProps: { order },
      cssClass: 'modal-full-screen',
    });
  }

  /**
   * Hands nothing back to the opener.
   */
  protected close(): Promise<boolean> {
    return this.modalController.dismiss();
  }
}
