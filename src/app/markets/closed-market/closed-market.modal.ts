import { Component, computed, input } from '@angular/core';
import { joined } from '../../location/address-lines';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { ListedMarket } from '../market.model';
import { openingStatus } from '../opening-status';
import { storeFacts } from '../store-facts';

/** Tells about a store without entering it, as of one that is closed. */
@Component({
  selector: 'orvo-market-detail-modal',
  imports: [LoadFailedComponent, ServerMarkupComponent, SheetComponent],
  templateUrl: './closed-market.modal.html',
  styleUrl: './closed-market.modal.scss',
})
export class ClosedMarketModal {
  readonly market = input.required<ListedMarket>();
  protected readonly facts = storeFacts(this.market, 'disabled', 'business_time', 'city');
  protected readonly address = computed(() => {
    const { city, state, street, number, zipcode, district } = this.facts.store();
    return [joined([city, state], ' - '), joined([street, number, zipcode], ', '), district].filter(Boolean);
  });
  protected readonly isClosed = computed(
    () => !!this.facts.store().disabled || openingStatus(this.facts.store()) === 'closed',
  );
  protected readonly withoutHours = computed(() => openingStatus(this.facts.store()) === 'not_available');

  static async open(modals: ModalController, market: ListedMarket): Promise<void> {
    await openModal(modals, {
      component: ClosedMarketModal,
      componentProps: { market },
      cssClass: 'product-detail-modal',
    });
  }
}
