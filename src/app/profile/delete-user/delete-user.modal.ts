import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { tellFailure } from '../tell-failure';
import { type DeletionRequest, DeletionRequestService } from './deletion-request.service';

/** What the customer reads once the server has his request. */
export const sentTexts = {
  heading: 'Solicitação enviada com sucesso!',
  text: 'Em caso de desistência, você tem até 30 dias para recuperar a conta.',
};

/** Says how the group uses the form's data, and sends the request. */
@Component({
  selector: 'vendaro-delete-user-modal',
  imports: [IonButton, SheetComponent],
  template: `
    <app-sheet heading="Exclusão de conta">
      <div class="v-stack">
        <p class="v-muted">O Grupo Borcelo zela pela proteção e pela privacidade dos seus dados pessoais.</p>
        <p class="v-muted">
          Por este formulário, o titular dos dados ou seu representante legal pode exercer os direitos
          previstos na nossa Política de Privacidade, nos termos da Lei Geral de Proteção de Dados.
        </p>
        <p class="v-muted">
          Os dados informados são usados apenas para atender e registrar a solicitação, e podem continuar
          armazenados para o cumprimento de obrigações legais.
        </p>
        <p class="v-muted">
          Como medida de segurança, pedimos ao titular nome completo, CPF, e-mail e uma foto de um documento
          de identidade (RG ou CNH).
        </p>
        <ion-button expand="block" color="danger" (click)="sendForm()">Enviar Solicitação</ion-button>
        <ion-button expand="block" fill="outline" (click)="close()">Cancelar Solicitação</ion-button>
      </div>
    </app-sheet>
  `,
})
export class DeleteUserModal {
  readonly data = input.required<DeletionRequest>();

  private readonly sending = oneAtATime();

  constructor(
    private readonly deletionRequests: DeletionRequestService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  /** True when the server has the request. A customer who has closed the sheet by then is told by a toast. */
  static open(modals: ModalController, data: DeletionRequest): Promise<true | undefined> {
    return openModal(modals, {
      component: DeleteUserModal,
      componentProps: { data },
      cssClass: 'delete-user-modal',
    });
  }

  protected sendForm(): Promise<void> {
    return this.sending.run(async () => {
      try {
        const send = () => this.deletionRequests.send(this.data());
        await this.loading.untilAnswered(send, 'Enviando Solicitação...');
      } catch (reason) {
        return tellFailure(this.toast, reason);
      }
      if (await this.modalController.dismiss(true)) return;
      void this.toast.customToast('successToast', `${sentTexts.heading} ${sentTexts.text}`);
    });
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
