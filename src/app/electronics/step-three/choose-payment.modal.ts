import { Component, computed } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { CheckoutDoverService } from '../checkout-dover.service';
import type { PaymentChoice } from '../electronics.model';
import { PaymentMethodComponent } from '../payment-method.component';
import { PaymentChoices } from './payment-choices';

/** Pix, or one of the customer's cards. */
@Component({
  selector: 'app-choose-payment',
  imports: [ButtonComponent, IonSpinner, LoadFailedComponent, PaymentMethodComponent, SheetComponent],
  template: `
    <app-sheet heading="Como você prefere pagar?">
      <div class="v-stack">
        @for (choice of orderTypePixFirst(); track choice.id) {
          <button type="button" class="v-pick" (click)="choosePayment(choice)">
            <app-payment-method [method]="choice">
              @if (choice.nickname) {
                <small>{{ choice.nickname }}</small>
              }
            </app-payment-method>
            @if (choice.default) {
              <span class="v-badge is-green">Padrão</span>
            }
          </button>
        }
        @if (paymentChoices.cards() === 'loading') {
          <p class="v-row v-muted" role="status"><ion-spinner aria-hidden="true" />Carregando...</p>
        } @else if (paymentChoices.cards() === 'failed') {
          <app-load-failed (retry)="paymentChoices.getPayments()" />
        }
        <vendaro-button action="Adicionar novo cartão" (click)="addCard()" />
      </div>
    </app-sheet>
  `,
  styles: '.v-pick { flex-wrap: wrap; row-gap: 0 } app-payment-method { flex-basis: 9rem }',
})
export class ChoosePaymentModal {
  protected readonly orderTypePixFirst = computed(() =>
    ['pix', 'card'].flatMap((type) =>
      this.checkoutDoverService.payments().filter((choice) => choice.type === type),
    ),
  );

  constructor(
    protected readonly paymentChoices: PaymentChoices,
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly modalController: ModalController,
  ) {}

  static open(modals: ModalController): Promise<PaymentChoice | undefined> {
    return openModal(modals, { component: ChoosePaymentModal, cssClass: 'dover-escolha-pgto-modal' });
  }

  protected async choosePayment(choice: PaymentChoice): Promise<void> {
    await this.modalController.dismiss(choice);
  }

  protected async addCard(): Promise<void> {
    const { ListPaymentCardModal } = await import('../../checkout/list-payment-card/list-payment-card.modal');
    await ListPaymentCardModal.open(
      this.modalController,
      'credit-card',
      this.checkoutDoverService.paymentList(),
    );
  }
}
