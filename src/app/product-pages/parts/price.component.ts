/*
 * Shows a price in large type, with an optional unit behind it. One computed test decides both the
 * highlight and the struck-through old price, so they come and go together.
 */
import { Component, computed, input } from '@angular/core';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';

/** The large price of a page. The old one is struck through beside it, when it was higher. */
@Component({
  selector: 'app-product-price',
  imports: [NumberToBRLPipe],
  template: `
    <span class="v-price is-hero" [class.is-low]="lowered()">
      <span><small>R$ </small>{{ price() | numberToBRL }}</span>
    </span>
    @if (unit()) {
      <span class="v-unit">{{ unit() }}</span>
    }
    @if (lowered()) {
      <s class="v-old">R$ {{ old() | numberToBRL }}</s>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: 0 var(--v-2);
    }
    .v-old {
      font-size: var(--v-t-lead);
    }
  `,
})
export class PriceComponent {
  readonly price = input.required<number>();
  readonly old = input<number | null>();
  readonly unit = input('');

  /**
   * A missing old price counts as 0. The test is strict: against a price of 10, an old 12 is
   * shown, an old 10 isn't.
   */
  protected readonly lowered = computed(() => (this.old() ?? 0) > this.price());
}
