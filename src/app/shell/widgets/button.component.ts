import { booleanAttribute, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { TapTarget } from './tap-target';

addIcons({ chevronForwardOutline });

/** The filled button: the one strong action of a screen. */
@Component({
  selector: 'vendaro-button',
  imports: [IonButton, IonIcon, IonSpinner],
  template: `
    <ion-button expand="block" [disabled]="disabled()">
      <span class="v-grow">{{ action() }}</span>
      @if (loading()) {
        <ion-spinner slot="end" aria-label="Carregando" />
      } @else if (arrow()) {
        <ion-icon slot="end" name="chevron-forward-outline" aria-hidden="true" />
      }
    </ion-button>
  `,
  styles: ':host { display: block }',
  host: { '[class.paddingButton]': 'classIos()' },
})
export class ButtonComponent extends TapTarget {
  readonly arrow = input(false, { transform: booleanAttribute });
  /** No screen sets it yet: a class that styles nothing. */
  readonly classIos = input(false, { transform: booleanAttribute });
}
