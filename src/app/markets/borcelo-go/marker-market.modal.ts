import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import type { Market } from '../market.model';
import { OpenMarketService } from '../open-market.service';
import { openingStatus } from '../opening-status';
import { openModal } from '../../shell/core/open-modal';

addIcons({ locationOutline });

/** One store of the map: the customer enters it, or asks for the way. */
@Component({
  selector: 'vendaro-marker-market',
  imports: [IonButton, IonIcon],
  templateUrl: './marker-market.modal.html',
  styleUrl: './marker-market.modal.scss',
})
export class MarkerMarketModal {
  readonly place = input.required<Market>();
  private readonly isClosed = computed(() => openingStatus(this.place()) === 'closed');
  protected readonly showClosed = computed(() => this.isClosed() && !this.place().is_cashback);
  protected readonly canEnter = computed(
    () => !this.isClosed() && [this.place().has_delivery, this.place().has_pickup].includes(true),
  );

  constructor(
    private readonly openMarket: OpenMarketService,
    private readonly modalController: ModalController,
  ) {}

  /** "route" when the customer wants to be shown the way. */
  static open(modals: ModalController, place: Market): Promise<'route' | undefined> {
    return openModal(modals, {
      component: MarkerMarketModal,
      componentProps: { place },
      cssClass: ['v-sheet', 'map-borcelo-go'],
    });
  }

  protected async market(): Promise<void> {
    await this.openMarket.open(this.place(), { settle: 'nothing' });
    await this.close();
  }

  protected async close(answer?: 'route'): Promise<void> {
    await this.modalController.dismiss(answer);
  }
}
