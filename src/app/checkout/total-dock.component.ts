import { Component, input } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NumberToBRLPipe } from '../shell/widgets/number-to-brl.pipe';

/** The bar under each step: the one total, and the step's button. What is marked `above` stands over the total. */
@Component({
  selector: 'app-total-dock',
  imports: [IonFooter, NumberToBRLPipe],
  template: `
    <ion-footer class="v-dock">
      <ng-content select="[above]" />
      <p class="v-total" aria-live="polite" aria-atomic="true">
        <span>{{ label() }}</span>
        <span>R$ {{ total() | numberToBRL }}</span>
      </p>
      <ng-content />
    </ion-footer>
  `,
  styles: `
    .v-total {
      flex-wrap: wrap;
      row-gap: 0;
      margin: 0 0 var(--v-3);
    }
    span:first-child {
      line-height: var(--v-l-body);
    }
    span:last-child {
      margin-inline-start: auto;
      white-space: nowrap;
    }
  `,
})
export class TotalDockComponent {
  readonly total = input.required<number>();
  readonly label = input('Valor total + taxas:');
}
