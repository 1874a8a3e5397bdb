import { Component, input } from '@angular/core';

/** What a page is about: the line above the name, the name and the codes. What is put inside stands on top. */
@Component({
  selector: 'app-product-heading',
  template: `
    <ng-content />
    @if (brand()) {
      <p class="v-muted">{{ brand() }}</p>
    }
    <h1>{{ name() }}</h1>
    <p class="v-small v-num codes">EAN: {{ codes().barcode }} | SKU: {{ codes().sku }}</p>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: start;
      gap: var(--v-1);
      overflow-wrap: anywhere;
    }
    h1 {
      font: var(--v-bold) min(var(--v-t-head), 9vw) / min(var(--v-l-head), 11.5vw) var(--v-font);
      letter-spacing: -0.01em;
    }
    .codes {
      color: var(--v-ink-3);
    }
  `,
})
export class HeadingComponent {
  readonly brand = input<string>();
  readonly name = input.required<string>();
  readonly codes = input.required<{ barcode: string; sku: string }>();
}
