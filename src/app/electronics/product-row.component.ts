import { Component, input } from '@angular/core';
import { LinePictureComponent } from '../cart/line-picture.component';
import { NumberToBRLPipe } from '../shell/widgets/number-to-brl.pipe';
import type { PackageLine } from './electronics.model';

/** A line of the cart with the price of one unit. */
@Component({
  selector: 'app-product-row',
  imports: [LinePictureComponent, NumberToBRLPipe],
  template: `
    <app-line-picture [image]="line().product.image" />
    <div class="txt">
      <p class="name">{{ line().product.name }}</p>
      <p class="v-num">
        @if (line().quantity > 1) {
          <span class="v-muted">{{ line().quantity }}x </span>
        }
        <b>R$ {{ line().price | numberToBRL }}</b>
      </p>
    </div>
  `,
  styles: ':host(.v-item) { align-items: center; padding: 0; border: 0 }',
  host: { class: 'v-item' },
})
export class ProductRowComponent {
  readonly line = input.required<Omit<PackageLine, 'id'>>();
}
