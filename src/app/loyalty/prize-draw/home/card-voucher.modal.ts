/*
 * Shows the prize amount above a short-lived till code, and keeps that code fresh for as long as
 * the sheet is open. The component provides its own `TillToken`, so each opened sheet works with a
 * separate one. The constructor asks for the first code and renews it whenever `ranOut$` emits,
 * while the template follows the token's signals: the code with its time, else a retry after a
 * failure, else a spinner.
 */
import { Component, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import { CodeBoxesComponent } from '../../code-boxes.component';
import { TillToken } from '../../till-token';
import { VoucherFaceComponent } from '../../voucher-face.component';

/** A gift card with the code that spends it at a till. A code that runs out is followed by the next. */
@Component({
  selector: 'vendaro-card-voucher',
  imports: [CodeBoxesComponent, IonSpinner, LoadFailedComponent, SheetComponent, VoucherFaceComponent],
  providers: [TillToken],
  template: `
    <app-sheet heading="Meu vale compras">
      <div class="v-stack">
        <app-voucher-face [amount]="valorPremio()" />
        <p>Use o token para utilizar seu <br />vale compras nas lojas físicas:</p>
        <div class="v-stack token">
          @if (token.code()) {
            <app-code-boxes [code]="token.code()" />
            <b class="v-num" role="timer">{{ token.time() }}</b>
          } @else if (token.failed()) {
            <app-load-failed (retry)="token.ask()" />
          } @else {
            <ion-spinner aria-label="Carregando" />
          }
        </div>
        <p>ou faça um pedido usando seu <br />saldo da carteira digital.</p>
      </div>
    </app-sheet>
  `,
  styles: `
    .v-stack {
      text-align: center;
    }
    .token {
      min-height: 88px;
    }
    ion-spinner {
      place-self: center;
    }
  `,
})
export class CardVoucherModal {
  readonly valorPremio = input.required<number>();

  /**
   * `takeUntilDestroyed()` without an argument needs an injection context, so the subscription has
   * to stay in the constructor. It ends the renewals when the sheet is destroyed.
   */
  constructor(protected readonly token: TillToken) {
    void token.ask();
    token.ranOut$.pipe(takeUntilDestroyed()).subscribe(() => void token.renew());
  }

  /**
   * The key in `componentProps` must match the input's name, as `valorPremio` is required and
   * reading it unset throws.
   */
  static open(modals: ModalController, valorPremio: number): Promise<void> {
    return openModal(modals, { component: CardVoucherModal, componentProps: { valorPremio } });
  }
}
