import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { locationOutline, timeOutline } from 'ionicons/icons';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { Market } from '../market.model';

addIcons({ locationOutline, timeOutline });

/** When a store is open, and where it is. */
@Component({
  selector: 'vendaro-market-info-modal',
  imports: [IonIcon, ServerMarkupComponent, SheetComponent],
  templateUrl: './market-info.modal.html',
  styles: `
    ion-icon {
      flex: none;
      font-size: 20px;
    }

    .v-row {
      display: flex;
      align-items: flex-start;
      gap: 6px;
    }
  `,
})
export class MarketInfoModal {
  readonly market = input.required<Market>();

  static async open(modals: ModalController, market: Market): Promise<void> {
    await openModal(modals, {
      component: MarketInfoModal,
      componentProps: { market },
      cssClass: 'market-info-detail-modal',
    });
  }
}
