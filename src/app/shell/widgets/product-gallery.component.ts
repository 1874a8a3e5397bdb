import { booleanAttribute, Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { expandOutline } from 'ionicons/icons';
import { ModalController } from '../core/modal-controller';
import { ImageSliderComponent } from './image-slider.component';
import { LargeImagesModal } from './large-images.modal';

addIcons({ expandOutline });

/** What of a product the gallery shows. */
interface ProductImages {
  name?: string;
  image?: string | null;
  gallery?: { url: string }[] | null;
}

/** A product's pictures on its page; a tap on the corner shows them large. */
@Component({
  selector: 'vendaro-product-gallery',
  imports: [ImageSliderComponent, IonIcon],
  templateUrl: './product-gallery.component.html',
  styleUrl: './product-gallery.component.scss',
  host: { '[class.is-multiplied]': 'multiply()' },
})
export class ProductGalleryComponent {
  readonly product = input<ProductImages | null>();
  /** Blends the white ground of product photos into the grey tile. */
  readonly multiply = input(false, { transform: booleanAttribute });

  protected readonly gallery = computed(() => {
    const { image, gallery } = this.product() ?? {};
    return [image, ...(gallery ?? []).map(({ url }) => url)].filter((address) => !!address) as string[];
  });
  protected readonly alt = computed(() => this.product()?.name ?? 'Image');

  constructor(private readonly modalController: ModalController) {}

  protected zoomImage(): Promise<void> {
    return LargeImagesModal.open(this.modalController, this.gallery(), this.alt());
  }
}
