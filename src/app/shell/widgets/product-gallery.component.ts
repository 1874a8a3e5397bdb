import { booleanAttribute, Component, computed, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModal } from '@ionic/angular/ion-modal';
import { addIcons } from 'ionicons';
import { closeOutline, expandOutline } from 'ionicons/icons';
import { ImageSliderComponent } from './image-slider.component';

addIcons({ closeOutline, expandOutline });

/** What of a product the gallery shows. */
interface ProductImages {
  name?: string;
  image?: string | null;
  gallery?: { url: string }[] | null;
}

/** A product's pictures on its page; a tap on the corner shows them on the whole screen. */
@Component({
  selector: 'vendaro-product-gallery',
  imports: [ImageSliderComponent, IonIcon, IonModal],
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
  protected readonly openImage = signal(false);

  protected zoomImage(): void {
    this.openImage.update((open) => !open);
  }
}
