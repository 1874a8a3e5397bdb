/*
 * Shows a store's opening hours and address in a sheet, from the store that the offer list has
 * already loaded. It reads nothing itself. ModalController is imported as a type alone because the
 * class doesn't inject it: only open receives one, from its caller.
 */
import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { ServerMarkupComponent } from '../../../shell/widgets/server-markup.component';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import type { TillStore } from './till-store';

addIcons({ locationOutline });

/** When a store is open, and where it is. */
@Component({
  selector: 'vendaro-modal-info-market-crm',
  imports: [IonIcon, ServerMarkupComponent, SheetComponent],
  template: `
    <app-sheet [heading]="market().name">
      <div class="v-stack">
        @if (market().business_time; as hours) {
          <app-server-markup [markup]="hours" />
        }
        <div class="v-note">
          <ion-icon name="location-outline" aria-hidden="true" />
          <p><b>Endereço:</b> <br />{{ market().full_address }}</p>
        </div>
      </div>
    </app-sheet>
  `,
})
export class InfoMarketCrmModal {
  /**
   * The hours are left out when business_time is empty or missing, while the address note is there
   * in either case.
   */
  readonly market = input.required<TillStore>();

  /**
   * Resolves to nothing, since the sheet offers no choice.
   */
  static open(modals: ModalController, market: TillStore): Promise<void> {
    return openModal(modals, { component: InfoMarketCrmModal, componentProps: { market } });
  }
}
