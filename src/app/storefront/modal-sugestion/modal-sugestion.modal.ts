/*
 * Collects a suggestion in a form and sends it for one store. The opener passes the store's id as
 * an input; sending joins it to the form's values, waits for the answer under the loading
 * indicator and then either reports the failure and stays open, or reports success and closes.
 */
import { Component, input } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { MarketId } from '../../markets/market.model';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { SugestionService } from '../sugestion.service';

/** The customer names a product that the store doesn't sell. */
@Component({
  selector: 'app-modal-sugestion',
  imports: [ButtonComponent, FieldComponent, SheetComponent],
  templateUrl: './modal-sugestion.modal.html',
  styles:
    '.pair { display: grid; grid-template-columns: repeat(auto-fit, minmax(7rem, 1fr)); gap: var(--v-3) }',
})
export class ModalSugestionModal {
  /**
   * Filled from the componentProps of `open`, whose key has to match this name. Reading a required
   * input before it is set throws, so it is read only on sending.
   */
  readonly marketId = input.required<MarketId>();

  /**
   * Only the product's name is required. As the controls are non-nullable, the raw value holds
   * strings, and an untouched field is sent as an empty one.
   */
  protected readonly form = new FormGroup({
    product_name: new FormControl('', { nonNullable: true, validators: Validators.required }),
    brand: new FormControl('', { nonNullable: true }),
    measure: new FormControl('', { nonNullable: true }),
    description: new FormControl('', { nonNullable: true }),
  });
  /**
   * Every sending goes through this one runner, which is kept for the life of the modal; a new one
   * for each tap could not know of the sending before it.
   */
  protected readonly sending = oneAtATime();

  constructor(
    private readonly sugestionService: SugestionService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly modalController: ModalController,
  ) {}

  /**
   * Callers open the modal through this method, so that the component, its input and its class
   * stay together in one place.
   */
  static async open(modals: ModalController, marketId: MarketId): Promise<void> {
    await openModal(modals, {
      component: ModalSugestionModal,
      componentProps: { marketId },
      cssClass: 'cashback-filter-modal',
    });
  }

  protected send(): Promise<void> {
    return this.sending.run(async () => {
      try {
        const suggestion = { ...this.form.getRawValue(), market: this.marketId() };
        // Passed as a function, so that the request starts only when the loading service calls it.
        await this.loading.untilAnswered(() => this.sugestionService.SendSugestion(suggestion));
      } catch (reason) {
        const text = failureText(reason, 'Ocorreu um erro, tente novamente!');
        await this.toast.customToast('errorToast', text, 'top', 3000);
        // Leaves the modal open with the form as it was, so that the customer can send it again
        // without typing it anew.
        return;
      }
      // Not awaited, unlike the toast of a failure: the modal closes without waiting for it.
      void this.toast.customToast('successToast', 'Sugestão enviada com sucesso :)', 'top', 3000);
      await this.modalController.dismiss();
    });
  }
}
