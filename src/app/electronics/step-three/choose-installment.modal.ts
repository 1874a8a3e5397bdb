import { Component, computed, input } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { InstallmentLine } from '../electronics.model';
import { installmentLines } from '../package-rules';

@Component({
  selector: 'app-choose-installment',
  imports: [NumberToBRLPipe, SheetComponent],
  template: `
    <app-sheet heading="Em quantas parcelas deseja pagar?">
      <div class="v-stack">
        @for (line of lines(); track line.id) {
          @let isOn = line.installment === chosen();
          <button
            type="button"
            class="v-pick v-num"
            [class.is-on]="isOn"
            [attr.aria-pressed]="isOn"
            (click)="selectInstallment(line)"
          >
            <span>
              <b>{{ line.installment_text }} R$ {{ line.price | numberToBRL }}</b> sem juros
              <small>Total: R$ {{ value() | numberToBRL }}</small>
            </span>
          </button>
        } @empty {
          <p class="v-note is-amber">
            Esta compra não pode ser paga com cartão. Escolha o pagamento via Pix.
          </p>
        }
      </div>
    </app-sheet>
  `,
})
export class ChooseInstallmentModal {
  /** The most that the store allows. */
  readonly installment = input<number>();
  readonly value = input.required<number>();
  readonly chosen = input<number>();

  protected readonly lines = computed(() => installmentLines(this.installment(), this.value()));

  constructor(private readonly modalController: ModalController) {}

  static open(
    modals: ModalController,
    componentProps: { installment?: number; value: number; chosen?: number },
  ): Promise<InstallmentLine | undefined> {
    return openModal(modals, {
      component: ChooseInstallmentModal,
      componentProps,
      cssClass: 'dover-escolha-parcelamento-modal',
    });
  }

  protected async selectInstallment(line: InstallmentLine): Promise<void> {
    await this.modalController.dismiss(line);
  }
}
