import { Component, input } from '@angular/core';
import { PictureDirective } from '../shell/widgets/picture.directive';

/** A product's picture on its grey tile. Who shows it may give it another size. */
@Component({
  selector: 'app-order-picture',
  imports: [PictureDirective],
  template: `<img [appPicture]="src()" alt="" loading="lazy" />`,
  styles: `
    :host {
      display: grid;
      flex: none;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 12px;
      background: var(--v-ground);
      isolation: isolate;
    }
    img {
      width: 72%;
      aspect-ratio: 1;
      object-fit: contain;
      mix-blend-mode: multiply;
    }
  `,
})
export class OrderPictureComponent {
  readonly src = input<string | null>();
}
