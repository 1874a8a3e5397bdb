/*
 * Draws one full-width button whose tap calls requestReview on the injected RatingPromptService.
 * The component keeps no state and does nothing with the outcome.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { starOutline } from 'ionicons/icons';
import { RatingPromptService } from '../../device/rating-prompt.service';

// Makes the drawing known under the name that the template's ion-icon asks for.
addIcons({ starOutline });

/** Asks a customer who has just won to rate the app. */
@Component({
  selector: 'app-rate-app',
  imports: [IonButton, IonIcon],
  template: `
    <ion-button expand="block" (click)="ratingPrompt.requestReview()">
      <ion-icon slot="start" name="star-outline" aria-hidden="true" />Avaliar aplicativo
    </ion-button>
  `,
  styles: ':host { width: 100% }',
})
export class RateAppComponent {
  constructor(protected readonly ratingPrompt: RatingPromptService) {}
}
