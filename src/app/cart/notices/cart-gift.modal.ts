/*
 * Shows a given list of gifts in a sheet of its own, leaving their display to `GiftListComponent`.
 */
import { Component, input } from '@angular/core';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { Gift } from '../cart.model';
import { GiftListComponent } from '../gift-list.component';

/** What a line's campaign gives for free. */
@Component({
  selector: 'vendaro-cart-gift-modal',
  imports: [GiftListComponent, SheetComponent],
  template: '<app-sheet heading="Brindes"><app-gift-list [items]="items()" /></app-sheet>',
})
export class CartGiftModal {
  readonly items = input.required<Gift[]>();

  /**
   * The key `items` must keep the name of the input. That input is required, and Angular throws
   * when it is read without having been set.
   */
  static async open(modals: ModalController, items: Gift[]): Promise<void> {
    await openModal(modals, {
      component: CartGiftModal,
      componentProps: { items },
      cssClass: 'modal-list-payment',
    });
  }
}
