import { Component } from '@angular/core';
import { FramedPageComponent } from './framed-page.component';

/** The terms of use that ship with the app. No screen leads here. */
@Component({
  selector: 'vendaro-terms',
  imports: [FramedPageComponent],
  template: `
    <app-framed-page heading="Termos de Uso">
      <iframe
        name="eventsPage"
        class="webPage"
        title="Termos de Uso"
        src="assets/html/termos-de-uso.html"
        allowfullscreen
      ></iframe>
    </app-framed-page>
  `,
})
export class TermsPage {}
