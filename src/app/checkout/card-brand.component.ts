import { Component, input, linkedSignal } from '@angular/core';
import type { SavedCard } from './payment.model';

/** The picture of a card's brand, or that of any card where the app has none. */
@Component({
  selector: 'app-card-brand',
  template: `<img
    alt=""
    [src]="'assets/imgs/cards/' + picture() + '.svg'"
    (error)="picture.set('card-outline')"
  />`,
  styles: `
    :host {
      flex: none;
      width: 44px;
    }
    img {
      display: block;
      width: 100%;
      aspect-ratio: 3 / 2;
    }
  `,
})
export class CardBrandComponent {
  readonly card = input.required<Partial<Pick<SavedCard, 'brand'>>>();
  protected readonly picture = linkedSignal(() => String(this.card().brand ?? 'card-outline').toLowerCase());
}
