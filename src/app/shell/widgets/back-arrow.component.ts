import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';

addIcons({ chevronBackOutline });

/** The way back of a screen that decides itself where it leads, on a tap on this element. */
@Component({
  selector: 'app-back-arrow',
  imports: [IonIcon],
  template: `
    <button type="button" class="v-icon-btn" aria-label="Voltar">
      <ion-icon name="chevron-back-outline" aria-hidden="true" />
    </button>
  `,
  styles: ':host { display: flex }',
})
export class BackArrowComponent {}
