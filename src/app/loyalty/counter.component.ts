import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { giftOutline, sparklesOutline, ticketOutline } from 'ionicons/icons';

addIcons({ giftOutline, sparklesOutline, ticketOutline });

const icons = { numbers: 'ticket-outline', vouchers: 'gift-outline', cards: 'sparkles-outline' };

/** How many the customer has of one kind of prize, over the words that are put inside. */
@Component({
  selector: 'app-counter',
  imports: [IonIcon],
  template: `
    <b [class]="kind()"><ion-icon [name]="icons[kind()]" aria-hidden="true" />{{ count() ?? '–' }}</b>
    &ngsp;<span class="v-small v-muted"><ng-content /></span>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: start;
      align-content: center;
      gap: 6px;
    }
    b {
      display: flex;
      align-items: center;
      gap: 6px;
      padding: var(--v-1) 10px;
      border-radius: 12px;
      font: var(--v-bold) var(--v-t-title) / var(--v-l-title) var(--v-font);
      font-variant-numeric: tabular-nums;
    }
    .numbers {
      background: var(--v-green);
    }
    .vouchers {
      background: var(--v-amber);
    }
    .cards {
      background: var(--v-tint-2);
    }
  `,
})
export class CounterComponent {
  readonly kind = input.required<keyof typeof icons>();
  /** Missing while it isn't known. */
  readonly count = input.required<number | undefined>();

  protected readonly icons = icons;
}
