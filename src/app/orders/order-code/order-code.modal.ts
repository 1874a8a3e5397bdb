import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { QrCodeComponent } from '../../shell/widgets/qr-code.component';
import type { Order } from '../order.model';

export interface OrderCode {
  title: string;
  /** Above the code. */
  msg: string;
  code: Order['delivery_code'];
  /** Under the code. */
  show: string;
  type: Order['delivery_type'];
}

/** The code that the customer shows when he gets his order. */
@Component({
  selector: 'orvo-order-qr-modal',
  imports: [ButtonComponent, IonContent, IonFooter, QrCodeComponent],
  template: `
    <ion-content>
      <div class="v-page v-stack">
        <h2>{{ title() }}</h2>
        <p class="v-muted">{{ msg() }}</p>
        <app-qr-code [data]="qrcode()" />
        @if (type() === 'delivery') {
          <p>
            Código da entrega <br /><b class="code">{{ qrcode() }}</b>
          </p>
        }
        <p class="v-muted">{{ show() }}</p>
      </div>
    </ion-content>
    <ion-footer>
      <div class="v-dock"><vendaro-button action="Fechar" (click)="close()" /></div>
    </ion-footer>
  `,
  styleUrl: '../code-screen.scss',
})
export class OrderCodeModal {
  readonly title = input.required<string>();
  readonly msg = input.required<string>();
  readonly code = input.required<OrderCode['code']>();
  readonly show = input.required<string>();
  readonly type = input.required<OrderCode['type']>();

  protected readonly qrcode = computed(() => String(this.code() ?? ''));

  constructor(private readonly modalController: ModalController) {}

  static async open(modals: ModalController, code: OrderCode): Promise<void> {
    await openModal(modals, {
      component: OrderCodeModal,
      componentProps: { ...code },
      cssClass: 'modal-full-screen',
    });
  }

  protected close(): Promise<boolean> {
    return this.modalController.dismiss();
  }
}
