import { Component, input } from '@angular/core';
import type { ModalController } from '../shell/core/modal-controller';
import { openModal } from '../shell/core/open-modal';
import { SheetComponent } from '../shell/widgets/sheet.component';
import type { MissingItem } from './missing-items';
import { OrderPictureComponent } from './order-picture.component';

/** Names what of an order that is bought again isn't in the new cart. */
@Component({
  selector: 'app-missing-items-modal',
  imports: [OrderPictureComponent, SheetComponent],
  template: `
    <app-sheet heading="Produtos em falta">
      <p class="v-muted">O carrinho foi criado, mas a loja não tem tudo o que você pediu.</p>
      @for (item of items(); track item.name) {
        <div class="v-item">
          <app-order-picture [src]="item.image" [class.is-out]="!item.held" />
          <div class="txt">
            <p class="name">{{ item.name }}</p>
            @if (item.held) {
              <span class="v-badge is-amber">{{ item.held }} de {{ item.wanted }} no carrinho</span>
            } @else {
              <span class="v-badge is-red">Indisponível</span>
            }
          </div>
        </div>
      }
    </app-sheet>
  `,
  styles: `
    app-order-picture {
      width: 64px;
      height: 64px;
    }
    .v-badge {
      white-space: normal;
    }
    .is-out {
      filter: grayscale(1);
      opacity: 0.6;
    }
  `,
})
export class MissingItemsModal {
  readonly items = input.required<MissingItem[]>();

  static async open(modals: ModalController, items: MissingItem[]): Promise<void> {
    await openModal(modals, { component: MissingItemsModal, componentProps: { items } });
  }
}
