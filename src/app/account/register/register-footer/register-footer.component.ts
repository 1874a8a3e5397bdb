/*
 * Docks the buttons that a parent projects into it above the links to the terms and the privacy
 * policy. While the keyboard is shown the whole footer is taken out of the page, projected buttons
 * included, so the customer has to close the keyboard to reach them. Both links hand their address
 * to the browser service.
 */
import { Component } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { BrowserService } from '../../../device/browser.service';
import { KeyboardService } from '../../../device/keyboard.service';
import { legalAddresses } from '../../../shell/core/legal-addresses';

/** The buttons of a registration and the way to its terms. Makes room for the keyboard. */
@Component({
  selector: 'app-register-footer',
  imports: [IonFooter],
  template: `
    @if (!keyboard.shown()) {
      <ion-footer class="v-dock">
        <ng-content />
        <p class="terms v-small v-muted">
          Consulte os
          <button type="button" class="v-link" (click)="navigateToTerms()">Termos de uso</button> e
          <button type="button" class="v-link" (click)="navigateToPrivacyPolicy()">
            Politica de Privacidade
          </button>
        </p>
      </ion-footer>
    }
  `,
  styles: `
    /* In large text the bar must leave room for the fields. */
    .terms {
      margin-top: var(--v-3);
      font-size: min(var(--v-t-small), 5vw);
      line-height: min(var(--v-l-small), 7vw);
      text-align: center;
    }

    /* The links stay high enough for a finger without pushing the lines of text apart. */
    button.v-link {
      margin-block: -10px;
      font-size: inherit;
      line-height: inherit;
    }
  `,
})
export class RegisterFooterComponent {
  /**
   * `keyboard` is protected because the template reads it, which a private member wouldn't allow.
   */
  constructor(
    protected readonly keyboard: KeyboardService,
    private readonly browser: BrowserService,
  ) {}

  /**
   * The links are of the type "button", so a tap wouldn't submit a form around the footer.
   */
  protected navigateToTerms(): Promise<void> {
    return this.browser.openOutside(legalAddresses.terms);
  }

  protected navigateToPrivacyPolicy(): Promise<void> {
    return this.browser.openOutside(legalAddresses.privacy);
  }
}
