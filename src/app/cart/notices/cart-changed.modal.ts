/*
 * Asks the customer to look over prices and quantities again after the cart has changed, in a
 * sheet with a single button. `open` puts the sheet on the screen through the given controller,
 * and the button dismisses it through the injected one.
 */
import { Component } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** Tells that the server's check has changed the cart. */
@Component({
  selector: 'app-cart-changed-modal',
  imports: [ButtonComponent, SheetComponent],
  template: `
    <app-sheet>
      <div class="v-empty">
        <img src="assets/imgs/attention.svg" alt="" />
        <h2>Alguns itens no seu carrinho <br />sofreram alterações</h2>
        <p>
          Verifique o <strong>preço</strong> e a <strong>quantidade</strong> do seu carrinho <br />antes de
          continuar.
        </p>
      </div>
      <vendaro-button action="Ok, entendi" (click)="close()" />
    </app-sheet>
  `,
})
export class CartChangedModal {
  constructor(private readonly modalController: ModalController) {}

  /**
   * Hands nothing back: the sheet only informs, so a caller can't tell from the result how it was
   * closed.
   */
  static async open(modals: ModalController): Promise<void> {
    await openModal(modals, { component: CartChangedModal, cssClass: 'modal-clear-cart' });
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
