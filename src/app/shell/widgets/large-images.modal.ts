import { Component, input } from '@angular/core';
import type { ModalController } from '../core/modal-controller';
import { openModal } from '../core/open-modal';
import { ImageSliderComponent } from './image-slider.component';
import { SheetComponent } from './sheet.component';

@Component({
  selector: 'app-large-images',
  imports: [ImageSliderComponent, SheetComponent],
  template: '<app-sheet><app-image-slider [images]="images()" [alt]="alt()" /></app-sheet>',
  styles: 'app-image-slider { --v-slide: 60vh }',
})
export class LargeImagesModal {
  readonly images = input.required<string[]>();
  readonly alt = input.required<string>();

  static open(modals: ModalController, images: string[], alt: string): Promise<void> {
    return openModal(modals, {
      component: LargeImagesModal,
      componentProps: { images, alt },
      htmlAttributes: { 'aria-label': 'Imagens' },
    });
  }
}
