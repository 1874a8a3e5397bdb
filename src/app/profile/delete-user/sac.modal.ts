import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** Offers a talk with the support before the customer asks for his account's deletion. */
@Component({
  selector: 'vendaro-sac-modal',
  imports: [IonButton, SheetComponent],
  template: `
    <app-sheet>
      <div class="v-stack">
        <div class="v-empty">
          <img src="assets/imgs/attention.svg" alt="" />
          <h2>Não me deixe!</h2>
          <p>
            Tem certeza que quer termina nossa relação? Tudo entre nós será excluido.
            <strong>Ficará sem suas promoções.</strong>
          </p>
        </div>
        <ion-button expand="block" (click)="talkToSupport()">Falar com o SAC</ion-button>
        <ion-button expand="block" color="danger" fill="clear" (click)="insist()"
          >Quero excluir minha conta</ion-button
        >
      </div>
    </app-sheet>
  `,
})
export class SacModal {
  constructor(
    private readonly supportChat: SupportChatService,
    private readonly modalController: ModalController,
  ) {}

  /** True when the customer still wants the deletion. */
  static open(modals: ModalController): Promise<true | undefined> {
    return openModal(modals, { component: SacModal, cssClass: 'sac-modal' });
  }

  protected async talkToSupport(): Promise<void> {
    await Promise.all([this.supportChat.open(), this.modalController.dismiss()]);
  }

  protected async insist(): Promise<void> {
    await this.modalController.dismiss(true);
  }
}
