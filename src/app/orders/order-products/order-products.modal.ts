/*
 * Shows an order's lines as a sheet, split in two by `has_ocurrence`. Both groups are computed
 * from the one list that `open` hands over, so they follow it and together hold each line once.
 * Nothing is loaded or changed here.
 */
import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { refreshOutline } from 'ionicons/icons';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { roundMoney } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { OrderPictureComponent } from '../order-picture.component';
import { quantityText } from '../order-rules';
import type { OrderItem } from '../order.model';

addIcons({ refreshOutline });

/** The lines of an order, and apart from them those that the store lacked or replaced. */
@Component({
  selector: 'app-modal-list-products',
  imports: [IonIcon, NumberToBRLPipe, OrderPictureComponent, SheetComponent],
  templateUrl: './order-products.modal.html',
  styleUrl: './order-products.modal.scss',
})
export class OrderProductsModal {
  readonly list = input.required<OrderItem[]>();

  /**
   * A line without the flag counts as unchanged, even if it names a substitute.
   */
  protected readonly unchanged = computed(() => this.list().filter((item) => !item.has_ocurrence));
  /** The missing ones first. `line` is the substitute where there is one. */
  protected readonly changed = computed(() =>
    this.list()
      .filter((item) => item.has_ocurrence)
      .sort((a, b) => Number(!!a.replaced_by) - Number(!!b.replaced_by))
      .map((item) => {
        // `filter` has already made a new array, so sorting it leaves the caller's list as it was.
        const line = item.replaced_by ?? item;
        // Worked out from quantity and price, because a substitute's own total may be missing.
        // Rounding is needed as 3 * 1.1 gives 3.3000000000000003.
        return { item, line, amount: roundMoney(line.quantity * line.price) };
      }),
  );
  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly quantityText = quantityText;

  static async open(modals: ModalController, list: OrderItem[]): Promise<void> {
    await openModal(modals, {
      component: OrderProductsModal,
      componentProps: { list },
      cssClass: 'modal-list-products',
    });
  }
}
