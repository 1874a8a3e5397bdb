import { Component, input } from '@angular/core';

/** Whose products a screen of the mock-up shows, and until when. */
@Component({
  selector: 'vendaro-brand-block',
  template: `
    <span class="v-ic"></span>
    <div class="v-grow">
      <h1>{{ name() }}</h1>
      <p class="v-muted">Lista válida até 30/06 ou enquanto durarem os estoques.</p>
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--v-3);
    }

    .v-ic {
      width: 64px;
      height: 64px;
      border-radius: 50%;
    }

    h1 {
      font: var(--v-bold) var(--v-t-title) / var(--v-l-title) var(--v-font);
    }
  `,
})
export class BrandBlockComponent {
  readonly name = input.required<string>();
}
