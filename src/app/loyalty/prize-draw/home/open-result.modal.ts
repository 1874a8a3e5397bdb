/*
 * Tells the customer the amount won, formatted as reais, and offers the app rating below it. The
 * amount comes from the caller through `open` and is only displayed here; nothing is read from or
 * sent to a server by this class.
 */
import { Component, input } from '@angular/core';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import { RateAppComponent } from '../rate-app.component';

/** What a scratch card has won. */
@Component({
  selector: 'vendaro-open-result',
  imports: [NumberToBRLPipe, RateAppComponent, SheetComponent],
  template: `
    <app-sheet>
      <div class="v-empty">
        <img src="assets/imgs/prize.svg" alt="" />
        <h2>Prêmio Recebido!</h2>
        <p>
          Você ganhou <b>R$ {{ valorPremio() | numberToBRL }}</b> na sua carteira digital.
        </p>
        <app-rate-app />
      </div>
    </app-sheet>
  `,
  styles: 'b { white-space: nowrap }',
})
export class OpenResultModal {
  readonly valorPremio = input.required<number>();

  /**
   * The caller hands over its own modal controller, since a static method has no instance to
   * inject one into.
   */
  static open(modals: ModalController, valorPremio: number): Promise<void> {
    return openModal(modals, { component: OpenResultModal, componentProps: { valorPremio } });
  }
}
