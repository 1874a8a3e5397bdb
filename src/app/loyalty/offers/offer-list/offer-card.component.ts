/*
 * Draws one offer from its two halves: `product` gives picture, names, measure and limit, and
 * `data` gives the seal. The price is left to OfferPriceComponent, which gets the whole offer. The
 * button has no click handler of its own, so a click bubbles up to the host element, where a
 * parent can listen for it.
 */
import { Component, input } from '@angular/core';
import type { LoyaltyOffer } from '../../../products/loyalty-offer.model';
import { inkOn } from '../../../shell/widgets/ink-on';
import { MeasureComponent } from '../../../shell/widgets/measure.component';
import { PictureDirective } from '../../../shell/widgets/picture.directive';
import { OfferPriceComponent } from '../offer-price.component';

/** One offer of the list. Nothing is bought here, so the whole card is one button. */
@Component({
  selector: 'app-offer-card',
  imports: [MeasureComponent, OfferPriceComponent, PictureDirective],
  template: `
    @let product = offer().product;
    @let data = offer().data;
    <button type="button" class="v-plain v-prod">
      <span class="v-tile">
        <img loading="lazy" decoding="async" alt="" [appPicture]="product.small_image" />
        @if (data.seal_value) {
          <span
            class="v-seal"
            [style.background-color]="data.seal_color"
            [style.color]="inkOn(data.seal_color)"
            >{{ data.seal_value }}</span
          >
        }
      </span>
      <span class="brand">{{ product.brand }}</span>
      <span class="name">{{ product.name }}</span>
      <vendaro-measure
        class="meas"
        [isBulk]="product.is_bulk"
        [measure_type]="product.measure_type"
        [measure]="product.measure"
        [bulk_portion]="product.physical_bulk_portion ?? product.bulk_portion"
      />
      <app-offer-price [offer]="offer()" />
      @if (product.sell_limit_per_customer; as limit) {
        <span class="note">Limite por CPF {{ limit }} {{ product.measure_type }}</span>
      }
    </button>
  `,
  styles: 'button { width: 100% }',
})
export class OfferCardComponent {
  /**
   * The portion is physical_bulk_portion, or bulk_portion when that is null or undefined. A limit
   * of 0 or a missing one shows no note.
   */
  readonly offer = input.required<LoyaltyOffer>();

  /**
   * A template reaches only members of its class, so the imported function is made one. It picks
   * the seal's text colour from its background.
   */
  protected readonly inkOn = inkOn;
}
