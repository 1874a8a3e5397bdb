import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { documentKind } from '../document-check-digits';

type SignInPage = 'login' | 'resetPassword';

/** Leads a customer who wanted to register once more to his account. */
@Component({
  selector: 'vendaro-modal-account-exists',
  imports: [ButtonComponent, IonButton, SheetComponent],
  templateUrl: './account-exists.modal.html',
  styleUrl: './account-exists.modal.scss',
})
export class AccountExistsModal {
  readonly cpf_or_cnpj = input.required<string>();
  protected readonly kind = computed(() => documentKind(this.cpf_or_cnpj()));

  constructor(private readonly modalController: ModalController) {}

  /** The page that the customer wants to go on with. */
  static open(modals: ModalController, cpf_or_cnpj: string): Promise<SignInPage | undefined> {
    return openModal(modals, {
      component: AccountExistsModal,
      componentProps: { cpf_or_cnpj },
      cssClass: 'product-detail-modal',
    });
  }

  protected async choose(page: SignInPage): Promise<void> {
    await this.modalController.dismiss(page);
  }
}
