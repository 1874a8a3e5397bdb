import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { documentOf } from '../../account/document-of';
import type { User } from '../../account/user.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { roundMoney } from '../../shell/widgets/money';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { CnpjPipe, CpfPipe } from '../document.pipe';

/** For `IdentificationModal`, which no screen opens yet: the sale whose invoice it asks about. */
export interface InvoicedSale {
  market: { is_external_sale?: boolean };
  /** Before discounts. */
  total: number;
  limit_by_state: number;
  isCompanyAccount: boolean;
  profile: Pick<User, 'company' | 'cpf'>;
}

/** No screen opens it yet: asks whether the buyer's document shall stand on the invoice. */
@Component({
  selector: 'vendaro-identification-modal',
  imports: [ButtonComponent, CnpjPipe, CpfPipe, IonButton, SheetComponent],
  template: `
    <app-sheet closable="false">
      <div class="v-empty">
        <img src="assets/imgs/icons/invoice.svg" alt="" />
        <h2>Deseja identificar seu CPF/CNPJ <br />na nota fiscal eletrônica?</h2>
        <p>
          {{ isCnpj() ? 'CNPJ' : 'CPF' }}
          <b>{{ isCnpj() ? (identificationNumber() | cnpj) : (identificationNumber() | cpf) }}</b>
        </p>
      </div>
      <div class="v-stack">
        <ion-button expand="block" fill="clear" (click)="answer(false)">Não quero me identificar</ion-button>
        <vendaro-button action="Quero me identificar" (click)="answer(true)" />
      </div>
    </app-sheet>
  `,
  styles: 'b { display: inline-block }',
})
export class IdentificationModal {
  readonly isCnpj = input.required<boolean>();
  readonly identificationNumber = input<string | null>();

  constructor(private readonly modalController: ModalController) {}

  /**
   * Undefined outside external sales, where nobody is asked. In an external sale the invoice always names a company,
   * and whoever buys for the state's limit or more.
   */
  static async ask(modals: ModalController, sale: InvoicedSale): Promise<boolean | undefined> {
    if (!sale.market.is_external_sale) return undefined;
    if (sale.isCompanyAccount || roundMoney(sale.total) >= roundMoney(sale.limit_by_state)) return true;
    const cnpj = sale.profile.company?.cnpj;
    return openModal(modals, {
      component: IdentificationModal,
      componentProps: { isCnpj: !!cnpj, identificationNumber: documentOf(sale.profile) },
      cssClass: 'modal-identification',
      backdropDismiss: false,
    });
  }

  protected async answer(onInvoice: boolean): Promise<void> {
    await this.modalController.dismiss(onInvoice);
  }
}
