import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { SheetComponent } from '../../shell/widgets/sheet.component';

type Refused = 'add-card' | 'delete-card';

/** Says why a card wasn't saved or deleted, and offers the support's help. */
@Component({
  selector: 'app-check-card-modal',
  imports: [IonButton, SheetComponent],
  template: `
    <app-sheet>
      <div class="v-empty">
        <img src="assets/imgs/cards/check.png" alt="" />
        @if (control() === 'add-card') {
          <h2>Você excedeu o limite de cartões <br />cadastrados.</h2>
          <p>Máximo de 5 cartões permitidos. Para adicionar um novo, exclua um existente.</p>
        } @else {
          <h2>Ops! Erro ao deletar cartão.</h2>
          <p>Por questões de segurança entre em contato com o suporte.</p>
        }
      </div>
      <ion-button expand="block" (click)="supportChat.open()">Falar com suporte</ion-button>
    </app-sheet>
  `,
  styles: `
    img {
      object-fit: contain;
    }
  `,
})
export class CheckCardModal {
  readonly control = input.required<Refused>();

  constructor(protected readonly supportChat: SupportChatService) {}

  static open(modals: ModalController, control: Refused): Promise<void> {
    return openModal(modals, {
      component: CheckCardModal,
      componentProps: { control },
      cssClass: 'check-card-modal',
    });
  }
}
