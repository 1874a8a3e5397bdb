import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TapTarget } from './tap-target';

/** The outlined button: the second action of a screen. */
@Component({
  selector: 'vendaro-button-empty',
  imports: [IonButton, IonSpinner],
  template: `
    <ion-button expand="block" fill="outline" [disabled]="disabled()">
      <span class="v-grow">{{ action() }}</span>
      @if (loading()) {
        <ion-spinner slot="end" aria-label="Carregando" />
      }
    </ion-button>
  `,
  styles: ':host { display: block }',
})
export class ButtonEmptyComponent extends TapTarget {}
