/*
 * Asks for a till code as soon as it is created and again on request, and lets the customer fold
 * the code's area. The code itself lives in `TillToken`, which the component provides for itself,
 * so each instance has its own.
 */
import { Component, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { chevronDownOutline, chevronUpOutline, lockClosedOutline } from 'ionicons/icons';
import { CodeBoxesComponent } from '../../code-boxes.component';
import { TillToken } from '../../till-token';

// An `ion-icon` finds an icon by name only after it was registered, so this runs when the module
// loads.
addIcons({ chevronDownOutline, chevronUpOutline, lockClosedOutline });

/** The wallet's code for the till. Once it has run out, the customer asks for the next. */
@Component({
  selector: 'vendaro-cashback-token-generation',
  imports: [CodeBoxesComponent, IonButton, IonIcon, IonSpinner],
  providers: [TillToken],
  templateUrl: './token-generation.component.html',
  styles: `
    :host {
      padding: var(--v-4) var(--v-4) var(--v-1);
      border-radius: var(--v-r-card);
      background: var(--v-surface);
      text-align: center;
    }
    ion-spinner {
      width: 18px;
      margin-inline-end: var(--v-2);
    }
    .v-link {
      gap: var(--v-1);
    }
  `,
  host: { class: 'v-stack' },
})
export class TokenGenerationComponent {
  /** The code's area is open. */
  protected readonly allExtract = signal(true);

  constructor(protected readonly token: TillToken) {
    // A constructor can't await, so the promise is let go on purpose.
    void token.ask();
  }

  protected openExtracto(): void {
    this.allExtract.update((open) => !open);
  }

  /**
   * Opens the area before asking, so that the new code isn't hidden if the customer had folded it.
   */
  protected closeGetToken(): Promise<void> {
    this.allExtract.set(true);
    return this.token.ask();
  }
}
