import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';

addIcons({ alertCircle });

/** A warning. A red one tells of something that has just failed, and is read out at once. */
@Component({
  selector: 'app-attention',
  imports: [IonIcon],
  template: `
    <ion-icon name="alert-circle" aria-hidden="true" />
    <p class="v-grow"><b>Atenção!</b><br /><ng-content /></p>
  `,
  host: { class: 'v-note', '[class]': "'is-' + tone()", '[attr.role]': "tone() === 'red' ? 'alert' : null" },
})
export class AttentionComponent {
  readonly tone = input<'red' | 'amber'>('red');
}
