import { Component } from '@angular/core';
import { FramedPageComponent } from './framed-page.component';

/** The privacy policy that ships with the app. No screen leads here. */
@Component({
  selector: 'vendaro-policies',
  imports: [FramedPageComponent],
  template: `
    <app-framed-page heading="Politicas de Privacidade">
      <iframe
        name="eventsPage"
        class="webPage"
        title="Politicas de Privacidade"
        src="assets/html/politica-de-privacidade.html"
      ></iframe>
    </app-framed-page>
  `,
})
export class PoliciesPage {}
