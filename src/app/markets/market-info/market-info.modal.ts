import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { locationOutline, timeOutline } from 'ionicons/icons';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { Market } from '../market.model';
import { storeFacts } from '../store-facts';

addIcons({ locationOutline, timeOutline });

/** When a store is open, and where it is. */
@Component({
  selector: 'vendaro-market-info-modal',
  imports: [IonIcon, LoadFailedComponent, ServerMarkupComponent, SheetComponent],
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

    .v-awaited i {
      height: calc(2 * var(--v-l-body));
    }
  `,
})
export class MarketInfoModal {
  readonly market = input.required<Market>();
  protected readonly facts = storeFacts(this.market, 'business_time', 'full_address');

  static async open(modals: ModalController, market: Market): Promise<void> {
    await openModal(modals, {
      component: MarketInfoModal,
      componentProps: { market },
      cssClass: 'market-info-detail-modal',
    });
  }
}
