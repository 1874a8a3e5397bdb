import { booleanAttribute, Component, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { eyeOffOutline, eyeOutline } from 'ionicons/icons';
import { NumberToBRLPipe } from './number-to-brl.pipe';

addIcons({ eyeOffOutline, eyeOutline });

/** A balance with an eye that hides it from who stands beside the customer. */
@Component({
  selector: 'app-hidden-balance',
  imports: [IonIcon, NumberToBRLPipe],
  template: `
    <span class="v-price is-hero"><small>R$ </small>{{ shown() ? (amount() | numberToBRL) : '-----' }}</span>
    <button
      type="button"
      class="v-icon-btn"
      [attr.aria-label]="shown() ? 'Ocultar saldo' : 'Mostrar saldo'"
      (click)="shown.set(!shown())"
    >
      <ion-icon [name]="shown() === eyeTellsTap() ? 'eye-off-outline' : 'eye-outline'" aria-hidden="true" />
    </button>
  `,
  styles: ':host { display: flex; flex-wrap: wrap; align-items: center; column-gap: var(--v-1) }',
})
export class HiddenBalanceComponent {
  /** In reais. */
  readonly amount = input.required<number | string>();
  readonly shown = model(true);
  /** The eye pictures what a tap will do, not how things stand: it is open while the figures are hidden. */
  readonly eyeTellsTap = input(false, { transform: booleanAttribute });
}
