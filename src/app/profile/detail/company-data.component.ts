import { Component, effect, input, model, untracked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { businessOutline, personOutline } from 'ionicons/icons';
import { CompanyChoices } from '../../account/company-choices';
import type { User } from '../../account/user.model';
import { FieldComponent } from '../../shell/form/field/field.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { AccountForms } from './account-forms';
import { ConsentLineComponent } from './consent-line.component';
import { NameFieldsComponent } from './name-fields.component';

addIcons({ businessOutline, personOutline });

export type CompanyTab = 'representative' | 'company';

/** A company's data and those of who acts for it, each on its tab. */
@Component({
  selector: 'app-company-data',
  imports: [
    ConsentLineComponent,
    FieldComponent,
    IonCheckbox,
    IonIcon,
    LoadFailedComponent,
    NameFieldsComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './company-data.component.html',
  styleUrl: './account-data.scss',
})
export class CompanyDataComponent {
  readonly forms = input.required<AccountForms>();
  readonly user = input.required<User>();
  readonly choices = input.required<CompanyChoices>();
  readonly selectedTab = model.required<CompanyTab>();

  protected readonly tabs = [
    { id: 'representative', title: 'Representante', icon: 'person-outline' },
    { id: 'company', title: 'Empresa', icon: 'business-outline' },
  ] as const;

  constructor() {
    effect(() => {
      const user = this.user();
      const choices = this.choices();
      const lists = {
        states: choices.listStates.options(),
        businesses: choices.businessCompany.options(),
        positions: choices.positionsCompany.options(),
      };
      untracked(() => this.forms().fillChoices(user, lists));
    });
  }
}
