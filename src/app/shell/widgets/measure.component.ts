import { Component, computed, input } from '@angular/core';
import { measure } from './measure.pipe';

/** How much of a product a price buys: "500 g", or the portion of one sold by weight. */
@Component({
  selector: 'vendaro-measure',
  template: '{{ label() }}',
  host: { class: 'v-small v-muted', '[style.margin]': 'progressive_discount() ? 0 : null' },
})
export class MeasureComponent {
  readonly isBulk = input(false);
  readonly measure_type = input('');
  readonly measure = input<string | number | null>();
  readonly bulk_portion = input<number | null>();
  readonly progressive_discount = input(false);

  protected readonly label = computed(() => {
    const grams = this.bulk_portion();
    if (!this.isBulk() || !grams) return `${this.measure() ?? ''} ${measure(this.measure_type())}`;
    return grams < 1000 ? `Porção de ${grams} g` : `Porção de ${grams / 1000} Kg`;
  });
}
