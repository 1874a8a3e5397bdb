import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { BrowserService } from '../../device/browser.service';
import { legalAddresses } from '../../shell/core/legal-addresses';
import { HeaderComponent } from '../../shell/header/header.component';
import { LegalSectionComponent } from './legal-section.component';

/** The privacy policy in short, with the way to the whole of it. No screen leads here. */
@Component({
  selector: 'orvo-privacy-police',
  imports: [HeaderComponent, IonContent, LegalSectionComponent],
  templateUrl: './privacy-police.page.html',
  styleUrl: './legal-text.scss',
})
export class PrivacyPolicePage {
  protected readonly wholePolicy = legalAddresses.privacy;

  constructor(private readonly browser: BrowserService) {}

  protected openWholePolicy(tap: Event): Promise<void> {
    tap.preventDefault();
    return this.browser.openOutside(this.wholePolicy);
  }
}
