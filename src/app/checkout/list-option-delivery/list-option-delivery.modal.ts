import { Component, input } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { type Receivement, typeReceivementList } from '../order.model';

/** No screen opens it yet: asks how a delivery shall be handed over. */
@Component({
  selector: 'vendaro-list-option-delivery-modal',
  imports: [SheetComponent],
  template: `
    <app-sheet heading="Como você prefere a entrega:">
      <div class="v-stack">
        @for (option of options; track option.key) {
          @let chosen = option.label === typeReceivementDefault();
          <button
            type="button"
            class="v-pick"
            [class.is-on]="chosen"
            [attr.aria-pressed]="chosen"
            (click)="choose(option)"
          >
            <span
              ><b>{{ option.label }}</b> <small>{{ explanations[option.key] }}</small></span
            >
          </button>
        }
      </div>
    </app-sheet>
  `,
})
export class ListOptionDeliveryModal {
  /** The label of what is chosen so far. */
  readonly typeReceivementDefault = input<string>();

  protected readonly options = typeReceivementList;
  protected readonly explanations = {
    deliveryman: 'Quero encontrar com o entregador',
    concierge: 'O entregador pode deixar o pedido na portaria do condomínio.',
  };

  constructor(private readonly modalController: ModalController) {}

  /** Undefined when the customer keeps what he has. */
  static open(modals: ModalController, typeReceivementDefault: string): Promise<Receivement | undefined> {
    const componentProps = { typeReceivementDefault };
    return openModal(modals, {
      component: ListOptionDeliveryModal,
      componentProps,
      cssClass: 'modal-entrega',
    });
  }

  protected async choose(option: Receivement): Promise<void> {
    await this.modalController.dismiss(option);
  }
}
