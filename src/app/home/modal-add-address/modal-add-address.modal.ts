import { Component } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';

/** Asks a new customer without an address for the first one. */
@Component({
  selector: 'app-modal-add-address',
  imports: [ButtonComponent],
  template: `
    <div class="v-sheet-body">
      <button type="button" class="v-link" (click)="skipeStep()">Pular</button>
      <div class="v-empty">
        <img src="assets/imgs/empty-place.svg" alt="" />
        <h2>Cadastre seu endereço!</h2>
        <p>Seu endereço será utilizado para exibirmos as melhores ofertas e lojas para sua localização.</p>
        <vendaro-button action="Adicionar endereço" (click)="addAddress()" />
      </div>
    </div>
  `,
  styles: `
    .v-sheet-body {
      position: relative;
      min-height: 400px;
      box-sizing: border-box;
    }

    .v-link {
      position: absolute;
      inset-inline-end: var(--v-page);
    }

    .v-empty {
      padding: var(--v-touch) 0 0;
    }

    h2 {
      color: var(--v-ink);
      font: var(--v-bold) var(--v-t-title) / var(--v-l-title) var(--v-font);
    }

    vendaro-button {
      width: 100%;
    }
  `,
})
export class ModalAddAddressModal {
  constructor(
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  /** "newUser" when the customer goes on to add an address. */
  static open(modals: ModalController): Promise<'newUser' | undefined> {
    return openModal(modals, {
      component: ModalAddAddressModal,
      cssClass: ['v-sheet', 'add-address-modal'],
      backdropDismiss: false,
    });
  }

  protected addAddress(): Promise<boolean> {
    return this.modalController.dismiss('newUser');
  }

  protected async skipeStep(): Promise<void> {
    try {
      await this.navController.navigateForward('/tabs/profile/detail', {
        queryParams: { phoneNotVerified: true },
      });
    } finally {
      await this.modalController.dismiss();
    }
  }
}
