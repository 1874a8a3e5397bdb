import { Component, input } from '@angular/core';
import type { AmountLine } from './amount-lines';

/** What a review's total is made of. */
@Component({
  selector: 'app-amounts',
  template: `
    <section class="v-card v-stack">
      <h2>Detalhes do pedido</h2>
      <dl class="v-sum">
        @for (line of lines(); track line.label) {
          <div [class.is-save]="line.saves">
            <dt>{{ line.label }}</dt>
            <dd>{{ line.text }}</dd>
          </div>
        }
      </dl>
    </section>
  `,
  styleUrl: '../step.scss',
})
export class AmountsComponent {
  readonly lines = input.required<AmountLine[]>();
}
