/*
 * Shows one store in a sheet and tells the opener whether the customer wants to enter it or see
 * the way. What is shown and allowed is derived from the store's opening status and flags, and the
 * choice leaves through the modal's dismissal.
 */
import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { Market } from '../market.model';
import { openingStatus } from '../opening-status';

addIcons({ locationOutline });

/** One store of the map: the customer enters it, or asks for the way. */
@Component({
  selector: 'vendaro-marker-market',
  imports: [IonButton, IonIcon, SheetComponent],
  templateUrl: './marker-market.modal.html',
  styleUrl: './marker-market.modal.scss',
})
export class MarkerMarketModal {
  readonly place = input.required<Market>();
  private readonly isClosed = computed(() => openingStatus(this.place()) === 'closed');
  /**
   * A closed store with `is_cashback` leaves this false, though `canEnter` refuses it as well.
   */
  protected readonly showClosed = computed(() => this.isClosed() && !this.place().is_cashback);
  protected readonly canEnter = computed(() => {
    const { has_delivery, has_pickup } = this.place();
    // Compared strictly with true, so a missing flag counts as not offered. An open store with
    // pickup alone can be entered.
    return !this.isClosed() && (has_delivery === true || has_pickup === true);
  });

  constructor(private readonly modalController: ModalController) {}

  /**
   * The key in `componentProps` must match the input's name, as `place` is required.
   */
  static open(modals: ModalController, place: Market): Promise<'enter' | 'route' | undefined> {
    return openModal(modals, {
      component: MarkerMarketModal,
      componentProps: { place },
      cssClass: 'map-borcelo-go',
    });
  }

  protected async close(answer: 'enter' | 'route'): Promise<void> {
    await this.modalController.dismiss(answer);
  }
}
