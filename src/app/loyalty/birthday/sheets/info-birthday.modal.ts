import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, headsetOutline, helpCircleOutline, trophyOutline } from 'ionicons/icons';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { SupportChatService } from '../../../shell/core/support-chat.service';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import { DetailOptionsBirthdayModal } from './detail-options-birthday.modal';

addIcons({ chevronForwardOutline, headsetOutline, helpCircleOutline, trophyOutline });

/** The ways to learn more about the birthday programme. */
@Component({
  selector: 'app-modal-info-birthday',
  imports: [IonIcon, SheetComponent],
  template: `
    <app-sheet heading="Informações:">
      @for (option of options; track option) {
        <button type="button" class="v-line" (click)="option.open()">
          <ion-icon [name]="option.icon" aria-hidden="true" />{{ option.name }}
          <ion-icon name="chevron-forward-outline" aria-hidden="true" />
        </button>
      }
    </app-sheet>
  `,
})
export class InfoBirthdayModal {
  protected readonly options = [
    { name: 'Entenda como funciona', icon: 'help-circle-outline', open: () => this.openDetailOption(1) },
    { name: 'Prêmios participantes', icon: 'trophy-outline', open: () => this.openDetailOption(2) },
    { name: 'Central de ajuda', icon: 'headset-outline', open: () => this.supportChat.open() },
  ];

  constructor(
    private readonly modalController: ModalController,
    private readonly supportChat: SupportChatService,
  ) {}

  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: InfoBirthdayModal, cssClass: 'info-birthday-modal' });
  }

  private openDetailOption(optionNumber: 1 | 2): Promise<void> {
    return DetailOptionsBirthdayModal.open(this.modalController, optionNumber);
  }
}
