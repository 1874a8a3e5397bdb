/*
 * Template-only component: both inputs flow straight into the markup. A bulk product takes its
 * struck-out price from `bulk_price` and its unit from `measure_type`, while its quantity limits
 * are counted in "porções"; other products use `price` and "unid." throughout. A `min_quantity` of
 * 1 shows no note and 3 shows "A partir de: 3", whereas the upper limit shows for any value but
 * null or undefined.
 */
import { booleanAttribute, Component, input } from '@angular/core';
import type { LoyaltyOffer } from '../../products/loyalty-offer.model';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';

/** What an offer costs at the till, and for how many units. Content that is put inside stands between the two. */
@Component({
  selector: 'app-offer-price',
  imports: [NumberToBRLPipe],
  template: `
    @let product = offer().product;
    @let data = offer().data;
    @let regular = product.is_bulk ? product.bulk_price : product.price;
    @let counted = product.is_bulk ? 'porções' : 'unid.';
    <span class="was"
      ><s class="v-old">R$ {{ regular | numberToBRL }}</s></span
    >
    <span class="pay">
      <span class="v-price is-low" [class.is-hero]="large()">
        <span><small>R$ </small>{{ data.price | numberToBRL }}</span>
      </span>
      &ngsp;<span class="v-unit">{{ product.is_bulk ? product.measure_type : 'unid.' }}</span>
    </span>
    <ng-content />
    @if (data.min_quantity > 1) {
      <span class="note"
        >A partir de: <b>{{ data.min_quantity }} {{ counted }}</b></span
      >
    }
    @if (data.max_quantity !== null && data.max_quantity !== undefined) {
      <span class="note"
        ><b>até {{ data.max_quantity }} {{ counted }}</b> por CPF</span
      >
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
    }
    .pay {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      column-gap: var(--v-2);
    }
  `,
})
export class OfferPriceComponent {
  readonly offer = input.required<LoyaltyOffer>();
  /**
   * Thanks to the transform, a bare `large` attribute in a parent's template counts as true. It
   * only adds the `is-hero` class to the offer's price.
   */
  readonly large = input(false, { transform: booleanAttribute });
}
