import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { arrowBackOutline, chatbubbleEllipsesOutline } from 'ionicons/icons';
import { SupportChatService } from '../../shell/core/support-chat.service';

addIcons({ arrowBackOutline, chatbubbleEllipsesOutline });

/** The bar of the sign-in pages, whose arrow leads to a fixed place, wherever the customer came from. */
@Component({
  selector: 'app-sign-in-header',
  imports: [IonHeader, IonIcon, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <button slot="start" type="button" class="v-icon-btn" aria-label="Voltar" (click)="back.emit()">
          <ion-icon name="arrow-back-outline" aria-hidden="true" />
        </button>
        @if (support()) {
          <button slot="end" type="button" class="v-chip" (click)="supportChat.open()">
            <ion-icon name="chatbubble-ellipses-outline" aria-hidden="true" />suporte
          </button>
        }
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    .v-chip {
      margin-inline-end: var(--v-2);

      ion-icon {
        font-size: 18px;
      }
    }
  `,
})
export class SignInHeaderComponent {
  readonly support = input(false, { transform: booleanAttribute });
  readonly back = output();

  constructor(protected readonly supportChat: SupportChatService) {}
}
