import { Component, computed, input } from '@angular/core';
import type { ModalController } from '../core/modal-controller';
import { openModal } from '../core/open-modal';
import { ImageSliderComponent } from './image-slider.component';
import { SheetComponent } from './sheet.component';

/** A campaign's pictures, as the campaign server sends them. */
interface Poup {
  popup_items?: { image: string }[] | null;
}

/** What a store advertises to who enters it. */
@Component({
  selector: 'vendaro-poup',
  imports: [ImageSliderComponent, SheetComponent],
  template: `
    <app-sheet
      ><div class="v-stack">
        @for (images of sliders(); track $index) {
          <app-image-slider [images]="images" />
        }</div
    ></app-sheet>
  `,
})
export class PoupModal {
  readonly listPoup = input<Poup[]>([]);
  protected readonly sliders = computed(() =>
    this.listPoup().map(({ popup_items }) => (popup_items ?? []).map(({ image }) => image)),
  );

  static open(modals: ModalController, listPoup: Poup[]): Promise<undefined> {
    return openModal(modals, {
      component: PoupModal,
      componentProps: { listPoup },
      cssClass: 'poup',
      htmlAttributes: { 'aria-label': 'Ofertas' },
    });
  }
}
