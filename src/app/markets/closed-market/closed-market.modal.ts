import { Component, computed, input } from '@angular/core';
import { joined } from '../../location/address-lines';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { ListedMarket } from '../market.model';
import { openingStatus } from '../opening-status';

/** Tells about a store that can't be entered now. */
@Component({
  selector: 'orvo-market-detail-modal',
  imports: [ServerMarkupComponent, SheetComponent],
  templateUrl: './closed-market.modal.html',
  styleUrl: './closed-market.modal.scss',
})
export class ClosedMarketModal {
  readonly market = input.required<ListedMarket>();
  protected readonly address = computed(() => {
    const { city, state, street, number, zipcode, district } = this.market();
    return [joined([city, state], ' - '), joined([street, number, zipcode], ', '), district].filter(Boolean);
  });
  protected readonly withoutHours = computed(() => openingStatus(this.market()) === 'not_available');

  static async open(modals: ModalController, market: ListedMarket): Promise<void> {
    await openModal(modals, {
      component: ClosedMarketModal,
      componentProps: { market },
      cssClass: 'product-detail-modal',
    });
  }
}
