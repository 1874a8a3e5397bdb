/*
 * Draws one label for each badge, coloured by its tone if it has one. With an empty list the host
 * matches :empty and takes no space.
 */
import { Component, input } from '@angular/core';
import type { Badge } from './badges';

@Component({
  selector: 'app-product-badges',
  template: `
    @for (badge of badges(); track $index) {
      <span class="v-badge" [class]="badge.tone && 'is-' + badge.tone">{{ badge.text }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--v-2);
    }
    :host(:empty) {
      display: none;
    }
    .v-badge {
      white-space: normal;
    }
  `,
})
export class BadgesComponent {
  readonly badges = input.required<Badge[]>();
}
