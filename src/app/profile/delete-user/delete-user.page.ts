import { Component } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { alertCircleOutline, headsetOutline, timeOutline } from 'ionicons/icons';
import { FormValidators } from '../../account/form-validators';
import { ModalController } from '../../shell/core/modal-controller';
import { documentFormat } from '../../shell/form/field-format';
import { FieldComponent } from '../../shell/form/field/field.component';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { DeleteUserModal, sentTexts } from './delete-user.modal';
import { wholeDocument } from './whole-document';

addIcons({ alertCircleOutline, headsetOutline, timeOutline });

const { required } = Validators;

/** The form by which a customer asks for his account's deletion. */
@Component({
  selector: 'vendaro-delete-user',
  imports: [ButtonComponent, FieldComponent, HeaderComponent, IonContent, IonIcon],
  templateUrl: './delete-user.page.html',
})
export class DeleteUserPage {
  protected readonly deleteFormGroup = this.formBuilder.group({
    name: ['', required],
    cpf: ['', [required, wholeDocument]],
    email: ['', [required, FormValidators.email]],
    description: ['', required],
  });
  protected readonly documentFormat = documentFormat;

  constructor(
    private readonly formBuilder: NonNullableFormBuilder,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  protected async callDeleteUserModal(): Promise<void> {
    this.deleteFormGroup.markAllAsTouched();
    if (this.deleteFormGroup.invalid) return;
    const isSent = await DeleteUserModal.open(this.modalController, this.deleteFormGroup.getRawValue());
    if (!isSent) return;
    await this.navController.navigateBack('/tabs/profile');
    await ConfirmModal.open(this.modalController, {
      name: 'vendaro-success-delete-user-modal sac-modal',
      image: 'assets/imgs/sent.svg',
      ...sentTexts,
      yes: 'Ok entendi',
    });
  }
}
