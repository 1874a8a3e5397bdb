import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { HeaderComponent } from '../../shell/header/header.component';
import { LegalSectionComponent } from './legal-section.component';

/** The terms of use, section by section. No screen leads here. */
@Component({
  selector: 'app-use-terms',
  imports: [HeaderComponent, IonContent, LegalSectionComponent],
  templateUrl: './use-terms.page.html',
  styleUrl: './legal-text.scss',
})
export class UseTermsPage {}
