/*
 * Shows a single gift in a sheet, with its picture, heading and name. The static method hands the
 * gift in as a component property, from which the name is computed.
 */
import { Component, computed, input } from '@angular/core';
import type { ProductCampaign } from '../../products/product.model';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { HeadingComponent } from '../parts/heading.component';
import { nameWithMeasure } from '../parts/product-words';

/**
 * Taken from the campaign's own type, so the two can't drift apart. The list is optional there,
 * and `NonNullable` removes the undefined that couldn't be indexed.
 */
export type Gift = NonNullable<ProductCampaign['targetItems']>[number];

@Component({
  selector: 'vendaro-product-gift-detail-modal',
  imports: [HeadingComponent, SheetComponent],
  template: `
    @let detail = product().detail;
    <app-sheet>
      <div class="v-stack">
        <div class="v-tile"><img [src]="detail.image" alt="" /></div>
        <app-product-heading [brand]="detail.brand" [name]="name()" [codes]="detail" />
        <p class="v-muted">{{ name() }}</p>
      </div>
    </app-sheet>
  `,
})
export class GiftDetailModal {
  /**
   * Must be set before it is read, or Angular throws. The key in `componentProps` below has to
   * keep this name.
   */
  readonly product = input.required<Gift>();

  protected readonly name = computed(() => nameWithMeasure(this.product().detail));

  static open(modals: ModalController, product: Gift): Promise<void> {
    return openModal(modals, {
      component: GiftDetailModal,
      componentProps: { product },
      cssClass: 'product-gift-modal',
    });
  }
}
