/*
 * Lists the ways to pay and keeps the chosen one in the order service, from which the template
 * reads back which tile is on. It opens no modal itself: two outputs tell the parent when the
 * instalments or the list of cards are wanted. Choosing a bank slip brings up its terms, whose
 * choice is bound both ways to the order, and each list of terms that is read is handed to the
 * order too.
 */
import { Component, output } from '@angular/core';
import { CardBrandComponent } from '../../checkout/card-brand.component';
import { CardNumberPipe } from '../../shell/widgets/card-number.pipe';
import { BankSlipComponent } from '../wholesale-checkout/bank-slip.component';
import { type WholesalePayment, paymentKinds } from '../wholesale-checkout/payment-kinds';
import { CheckoutSalesforceCustomerService } from './checkout-salesforce-customer.service';

/** How the customer's company pays. */
@Component({
  selector: 'app-step-two',
  imports: [BankSlipComponent, CardBrandComponent, CardNumberPipe],
  template: `
    @let type = order.paymentSelected().type;
    <div class="v-sec"><h2>Como deseja pagar?</h2></div>
    @for (kind of payment; track kind.type) {
      @let isCard = kind.type === 'credit-card';
      @let card = isCard ? order.selectedCreditCard() : undefined;
      <div class="v-pick" [class.is-on]="kind.type === type">
        <button
          type="button"
          class="kind"
          [attr.aria-pressed]="kind.type === type"
          (click)="selectPayment(kind)"
        >
          @if (card) {
            <app-card-brand [card]="card" />
          } @else {
            <img [src]="kind.icon" alt="" />
          }
          <span class="v-grow">
            <b>{{ kind.label }}</b>
            @if (card) {
              <small class="v-num">{{ card.card_number | cardNumber }}</small>
            }
          </span>
        </button>
        @if (isCard) {
          <button type="button" class="v-link" (click)="changeCard(kind)">Trocar</button>
        }
      </div>
    }
    @if (type === 'boleto_borcelo') {
      <app-sales-force-customer-billet
        [(selectedDeadline)]="order.selectedDeadline"
        (listed)="order.takeListedDeadline($event)"
      />
    }
  `,
  styleUrls: ['../../checkout/payment-tile.scss', '../wholesale-checkout/tiles.scss'],
  host: { class: 'v-page v-stack' },
})
export class StepTwoComponent {
  readonly callInstallmentsModal = output();
  readonly openListCard = output();

  protected readonly payment = paymentKinds;

  constructor(protected readonly order: CheckoutSalesforceCustomerService) {}

  /**
   * A tap on the card tile asks for the instalments each time, even if the card was already
   * chosen. The other kinds need nothing more than the selection.
   */
  protected selectPayment(kind: WholesalePayment): void {
    // Set before the output fires, because listeners run at once and would otherwise still read
    // the previous kind.
    this.order.paymentSelected.set(kind);
    if (kind.type === 'credit-card') this.callInstallmentsModal.emit();
  }

  /**
   * The link lies beside the tile's button and not inside it, so its click never reaches
   * selectPayment. That is why the kind has to be set here as well.
   */
  protected changeCard(kind: WholesalePayment): void {
    this.order.paymentSelected.set(kind);
    this.openListCard.emit();
  }
}
