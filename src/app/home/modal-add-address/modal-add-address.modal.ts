import { Component } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** Asks a new customer without an address for the first one. Who skips this is asked to verify his phone. */
@Component({
  selector: 'app-modal-add-address',
  imports: [ButtonComponent, SheetComponent],
  template: `
    <app-sheet closable="false">
      <button type="button" class="v-link" (click)="skip()">Pular</button>
      <div class="v-empty">
        <img src="assets/imgs/empty-place.svg" alt="" />
        <h2>Cadastre seu endereço!</h2>
        <p>Seu endereço será utilizado para exibirmos as melhores ofertas e lojas para sua localização.</p>
        <vendaro-button action="Adicionar endereço" (click)="addAddress()" />
      </div>
    </app-sheet>
  `,
  styles: `
    app-sheet {
      display: grid;
      grid-template: auto 1fr / minmax(0, 1fr);
      min-height: min(400px, 90dvh);
    }

    .v-link {
      justify-self: end;
    }

    /* Spare height goes to the picture, so the button ends the sheet. */
    .v-empty {
      grid-template-rows: 1fr;
      align-items: center;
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
      cssClass: 'add-address-modal',
      backdropDismiss: false,
    });
  }

  protected addAddress(): Promise<boolean> {
    return this.modalController.dismiss('newUser');
  }

  /** The sheet goes first, so that it goes even when the next page doesn't come. */
  protected async skip(): Promise<void> {
    await this.modalController.dismiss();
    await this.navController.navigateForward('/tabs/profile/detail', {
      queryParams: { phoneNotVerified: true },
    });
  }
}
