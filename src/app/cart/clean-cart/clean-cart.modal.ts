import { Component } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';

/** Asks once more before the cart is emptied. Answers `{ clear: true }`, or nothing. */
@Component({
  selector: 'app-clean-cart-modal',
  imports: [ButtonComponent, ButtonEmptyComponent],
  templateUrl: './clean-cart.modal.html',
})
export class CleanCartModal {
  constructor(private readonly modalController: ModalController) {}

  protected async answer(data?: { clear: true }): Promise<void> {
    await this.modalController.dismiss(data);
  }
}
