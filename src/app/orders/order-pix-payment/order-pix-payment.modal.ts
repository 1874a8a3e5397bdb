import { Component, input } from '@angular/core';
import type { MarketId } from '../../markets/market.model';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

export interface PixOrder {
  order: number | string;
  market: MarketId;
  /** When it was ordered. Without it the charge counts as today's. */
  orderDate?: string;
}

/** Lets the customer pay an order's Pix charge. */
@Component({
  selector: 'orvo-order-qr-modal',
  imports: [SheetComponent],
  template: '<app-sheet heading="Pagamento via Pix" />',
})
export class OrderPixPaymentModal {
  readonly order = input.required<PixOrder['order']>();
  readonly market = input.required<MarketId>();
  readonly orderDate = input<string>();

  static async open(modals: ModalController, order: PixOrder): Promise<void> {
    const component = OrderPixPaymentModal;
    await openModal(modals, { component, componentProps: { ...order }, cssClass: 'modal-full-screen' });
  }
}
