/*
 * Draws a strip of buttons, one for each gift that has a name, and opens the details of the one
 * that is tapped. When no such gift is left, the strip is missing altogether.
 */
import { Component, computed, input } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { innerRecordsOf } from '../../shell/core/records-of';
import { nameWithMeasure } from '../parts/product-words';
import type { Gift } from './gift-detail.modal';

/** What a campaign gives away. */
@Component({
  selector: 'vendaro-product-gift-list',
  template: `
    @if (gifts().length > 0) {
      <div class="v-strip">
        @for (gift of gifts(); track $index) {
          <button type="button" class="v-plain tile" (click)="show(gift)">
            <span class="v-tile"><img [src]="gift.detail.image" alt="" /></span>
            <span class="v-small">{{ nameWithMeasure(gift.detail) }}</span>
            <b>{{ gift.quantityToReceive }} {{ gift.quantityToReceive > 1 ? 'Unidades' : 'Unidade' }}</b>
          </button>
        }
      </div>
    }
  `,
  styleUrl: '../parts/tiles.scss',
})
export class GiftListComponent {
  readonly productList = input<Gift[]>();

  /**
   * Entries without a named `detail` drop out here, because the template reads the picture and the
   * quantity without checking again.
   */
  protected readonly gifts = computed(() =>
    innerRecordsOf<Gift>(this.productList(), ({ detail }) => !!detail?.name),
  );
  protected readonly nameWithMeasure = nameWithMeasure;

  constructor(private readonly modalController: ModalController) {}

  protected async show(gift: Gift): Promise<void> {
    // The modal's code is loaded at the tap. The import of `Gift` above is for the type alone and
    // is gone at run time, so it doesn't pull the modal in.
    const { GiftDetailModal } = await import('./gift-detail.modal');
    await GiftDetailModal.open(this.modalController, gift);
  }
}
