/*
 * Lists products that can no longer be bought, greyed out, with picture, measure and total price.
 * The lines come in through `open` and are only displayed: nothing here changes the cart or the
 * check they came from.
 */
import { Component, input } from '@angular/core';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { CartCheck } from '../cart.model';
import { LinePictureComponent } from '../line-picture.component';

/** The lines that the server's check has taken out of the cart. */
@Component({
  selector: 'app-unavailable-products-modal',
  imports: [LinePictureComponent, NumberToBRLPipe, SheetComponent],
  template: `
    <app-sheet heading="Produtos indisponíveis">
      @for (line of removedItens(); track $index) {
        <div class="v-item v-muted">
          <app-line-picture [image]="line.product.image" />
          <div class="txt">
            <p class="name">{{ line.product.name }}</p>
            <p class="v-small">{{ line.product.measure }}{{ line.product.measure_type }}</p>
            <p>R$ {{ line.total_price | numberToBRL }}</p>
          </div>
        </div>
      }
    </app-sheet>
  `,
  styles: 'app-line-picture { filter: grayscale(1); opacity: 0.6 }',
})
export class UnavailableProductsModal {
  /**
   * The spelling is part of the contract: the template and the key in `componentProps` use this
   * very name, so all three must change together. The type follows `CartCheck`, so a change of the
   * check's lines shows up here at compile time.
   */
  readonly removedItens = input.required<CartCheck['removed_items']>();

  static async open(modals: ModalController, removedItens: CartCheck['removed_items']): Promise<void> {
    await openModal(modals, { component: UnavailableProductsModal, componentProps: { removedItens } });
  }
}
