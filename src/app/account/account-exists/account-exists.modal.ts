import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '../../shell/core/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { documentKind } from '../document-check-digits';

/** Leads a customer who wanted to register once more to his account. */
@Component({
  selector: 'vendaro-modal-account-exists',
  imports: [ButtonComponent, IonButton],
  templateUrl: './account-exists.modal.html',
  styleUrl: './account-exists.modal.scss',
})
export class AccountExistsModal {
  readonly cpf_or_cnpj = input.required<string>();
  protected readonly input = computed(() => documentKind(this.cpf_or_cnpj()));

  constructor(
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  static async open(modals: ModalController, cpf_or_cnpj: string): Promise<void> {
    await openModal(modals, {
      component: AccountExistsModal,
      componentProps: { cpf_or_cnpj },
      cssClass: ['v-sheet', 'product-detail-modal'],
    });
  }

  protected async setLogin(): Promise<void> {
    await this.modalController.dismiss();
    await this.navController.navigateRoot('/auth/login');
  }

  protected async redefinePassword(): Promise<void> {
    await this.modalController.dismiss();
    await this.navController.navigateRoot('/auth/resetPassword');
  }
}
