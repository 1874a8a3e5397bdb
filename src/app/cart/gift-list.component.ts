import { Component, input } from '@angular/core';
import type { Gift } from './cart.model';
import { LinePictureComponent } from './line-picture.component';

@Component({
  selector: 'app-gift-list',
  imports: [LinePictureComponent],
  template: `
    @for (gift of items(); track $index) {
      <div class="v-item">
        <app-line-picture [image]="gift.image" />
        <div class="txt">
          <p class="name">{{ gift.name || '-' }}</p>
          <p class="v-muted">{{ gift.quantity }} {{ gift.quantity > 1 ? 'Unidades' : 'Unidade' }}</p>
        </div>
      </div>
    }
  `,
  styles: ':host { display: block }',
})
export class GiftListComponent {
  readonly items = input.required<Gift[]>();
}
