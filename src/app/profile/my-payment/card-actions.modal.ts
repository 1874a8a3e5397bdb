import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { starOutline, trashOutline } from 'ionicons/icons';
import { CardBrandComponent } from '../../checkout/card-brand.component';
import type { SavedCard } from '../../checkout/payment.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { CardNumberPipe } from '../../shell/widgets/card-number.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';

addIcons({ starOutline, trashOutline });

type CardAction = 'makeDefault' | 'delete';

@Component({
  selector: 'vendaro-action-sheet-modal',
  imports: [CardBrandComponent, CardNumberPipe, IonIcon, SheetComponent],
  template: `
    <app-sheet heading="O que precisa fazer">
      <p class="v-row v-num">
        <app-card-brand [card]="item()" />
        <b>{{ item().card_number | cardNumber }} {{ item().provider === 'ticket' ? item().brand : '' }}</b>
      </p>
      <button type="button" class="v-line" (click)="answer('makeDefault')">
        <ion-icon name="star-outline" aria-hidden="true" /><span>Tornar principal</span>
      </button>
      <button type="button" class="v-line danger" (click)="answer('delete')">
        <ion-icon name="trash-outline" aria-hidden="true" /><span>Excluir</span>
      </button>
    </app-sheet>
  `,
  styles: `
    p {
      margin-bottom: var(--v-2);
    }
    .danger,
    .danger > ion-icon {
      color: var(--v-red-text);
    }
  `,
})
export class CardActionsModal {
  readonly item = input.required<SavedCard>();

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController, item: SavedCard): Promise<CardAction | undefined> {
    return openModal(modals, {
      component: CardActionsModal,
      componentProps: { item },
      cssClass: 'action-sheet-no-header',
    });
  }

  protected async answer(action: CardAction): Promise<void> {
    await this.modalController.dismiss(action);
  }
}
