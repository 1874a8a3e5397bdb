import { Component, input, linkedSignal } from '@angular/core';

/** A product's picture on its grey tile. Who shows it gives it its size. */
@Component({
  selector: 'app-order-picture',
  template: `<img [src]="shown() || missing" alt="" loading="lazy" (error)="shown.set(null)" />`,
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

  protected readonly shown = linkedSignal(() => this.src());
  protected readonly missing = 'assets/imgs/icons/notImage.png';
}
