import { Component, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { ModalController } from '../../shell/core/modal-controller';
import { phoneFormat } from '../../shell/form/field-format';
import { FieldComponent } from '../../shell/form/field/field.component';
import { AccountForms, birthdateFormat } from './account-forms';
import { ConsentLineComponent } from './consent-line.component';
import { NameFieldsComponent } from './name-fields.component';

/** A person's data and consents, and the way to have the account deleted. */
@Component({
  selector: 'app-person-data',
  imports: [ConsentLineComponent, FieldComponent, NameFieldsComponent],
  templateUrl: './person-data.component.html',
  styleUrl: './account-data.scss',
})
export class PersonDataComponent {
  readonly forms = input.required<AccountForms>();

  protected readonly formats = { birthdateFormat, phoneFormat };

  constructor(
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  protected async openSacModal(): Promise<void> {
    const { SacModal } = await import('../delete-user/sac.modal');
    if (await SacModal.open(this.modalController))
      await this.navController.navigateForward('/tabs/profile/delete-user');
  }
}
