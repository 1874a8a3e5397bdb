import { Component, computed, input } from '@angular/core';
import { areaLine, streetLine } from './address-lines';
import type { Address } from './location.model';

/** A delivery address as cards show it. */
@Component({
  selector: 'app-address-text',
  template: `
    @if (address().nickname) {
      <b>{{ address().nickname }}</b>
    }
    <b>{{ street() }}</b>
    <span>{{ area() }}</span>
    @if (address().complement) {
      <span>{{ address().complement }}</span>
    }
  `,
  styles: `
    :host {
      display: grid;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    span {
      color: var(--v-ink-2);
    }
  `,
})
export class AddressTextComponent {
  readonly address = input.required<Address>();
  /** What stands in place of a missing number. */
  readonly withoutNumber = input('');
  protected readonly street = computed(() => streetLine(this.address(), this.withoutNumber()));
  protected readonly area = computed(() => areaLine(this.address()));
}
