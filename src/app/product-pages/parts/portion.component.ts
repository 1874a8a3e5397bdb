/*
 * Shows a product's measure and, when it is sold by a portion, a button that tells the grams. A
 * tap on the button opens or closes a note with the kilogram's price. That state is a model, so a
 * parent can bind it both ways, and the note is open unless the parent says otherwise.
 */
import { booleanAttribute, Component, computed, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { informationCircleOutline } from 'ionicons/icons';
import type { Product } from '../../products/product.model';
import { MeasureComponent } from '../../shell/widgets/measure.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';

// The template names the icon by text, so it has to be registered here.
addIcons({ informationCircleOutline });

/** How much a price buys. A portion that isn't a kilogram tells the kilogram's price too. */
@Component({
  selector: 'app-product-portion',
  imports: [IonIcon, MeasureComponent, NumberToBRLPipe],
  template: `
    @let item = product();
    <vendaro-measure
      [isBulk]="item.is_bulk"
      [measure_type]="item.measure_type"
      [measure]="item.measure || ''"
      [bulk_portion]="item.bulk_portion"
    />
    @if (hasPortion() && !measureOnly()) {
      <button
        type="button"
        class="v-plain v-row v-muted"
        [attr.aria-expanded]="valueKg()"
        (click)="valueKg.set(!valueKg())"
      >
        Porção de {{ item.bulk_portion }} grama(s)
        <ion-icon name="information-circle-outline" aria-hidden="true" />
      </button>
      @if (valueKg()) {
        <p class="v-note">
          <span
            >O preço do kg é <b>R$ {{ item.bulk_price | numberToBRL }}</b></span
          >
        </p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      min-height: var(--v-touch);
    }
    ion-icon {
      font-size: var(--v-t-title);
    }
  `,
})
export class PortionComponent {
  readonly product = input.required<Product>();
  /** Whether the kilogram's price is shown. */
  readonly valueKg = model(true);
  /**
   * With booleanAttribute a parent can write the bare attribute: its empty string counts as true.
   */
  readonly measureOnly = input(false, { transform: booleanAttribute });

  protected readonly hasPortion = computed(() => {
    const { is_bulk, bulk_portion } = this.product();
    // Below 1000 grams only bulk products count, above it the others do too: 500 is a portion for
    // bulk alone, 1500 for both, and 1000 for neither.
    return (is_bulk && bulk_portion < 1000) || bulk_portion > 1000;
  });
}
