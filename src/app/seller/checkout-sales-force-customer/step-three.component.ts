/*
 * Draws the last look at an order before it is placed, from two sources: the checkout gives cart,
 * store, taxes and totals, and the order service gives the way of paying. Nothing is changed here
 * except that a failed read of the taxes can be started again. For a card the total is divided by
 * the number of instalments, and a count of 0 or none is taken as 1, so a total of 300 in 3
 * instalments reads as 3x of 100. A card payment without a selected card falls back to the icon
 * and label of its kind, and a bank slip adds its term in brackets.
 */
import { Component, computed } from '@angular/core';
import { CardBrandComponent } from '../../checkout/card-brand.component';
import { feeLine } from '../../checkout/revision/amount-lines';
import { AmountsComponent } from '../../checkout/revision/amounts.component';
import { PurchaseListComponent } from '../../checkout/revision/purchase-list.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { cartLines } from '../wholesale-checkout/cart-lines';
import { CustomerAddressComponent } from '../wholesale-checkout/customer-address.component';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';
import { CheckoutSalesforceCustomerService } from './checkout-salesforce-customer.service';

/** What is about to be ordered. */
@Component({
  selector: 'app-step-three',
  imports: [
    AmountsComponent,
    CardBrandComponent,
    CustomerAddressComponent,
    LoadFailedComponent,
    NumberToBRLPipe,
    PurchaseListComponent,
  ],
  template: `
    @let basis = checkout.basis();
    @let kind = order.paymentSelected();
    @if (checkout.taxes.error() && !checkout.taxes.isLoading()) {
      <app-load-failed (retry)="checkout.taxes.reload()" />
    }
    <app-purchase-list [market]="basis.market" [items]="basis.cart.items" />
    <app-customer-address heading="Endereço de entrega" />
    <section class="v-card v-stack">
      <h2>Forma de pagamento</h2>
      <p class="fact">
        @if (kind.type === 'credit-card' && order.selectedCreditCard(); as card) {
          @let count = order.installments() || 1;
          <app-card-brand [card]="card" />
          <span
            >{{ kind.label }}
            <b>({{ count }}x de R$&nbsp;{{ checkout.totals().display_total / count | numberToBRL }})</b></span
          >
        } @else {
          <img [src]="kind.icon" alt="" />{{ kind.label }}
          {{ kind.type === 'boleto_borcelo' ? '(' + (order.selectedDeadline()?.descricao ?? '') + ')' : '' }}
        }
      </p>
    </section>
    <app-amounts [lines]="amounts()" />
  `,
  styleUrl: '../../checkout/step.scss',
  styles: `
    .fact app-card-brand {
      width: 32px;
    }
    b {
      white-space: nowrap;
    }
  `,
  host: { class: 'v-page v-stack' },
})
export class StepThreeComponent {
  /**
   * Rebuilt whenever the basis or the totals change. The service fee comes last, in a new array,
   * so the one that cartLines returned isn't touched.
   */
  protected readonly amounts = computed(() => {
    const { cart, market } = this.checkout.basis();
    return [...cartLines(cart, market), feeLine('Taxa de serviço', this.checkout.totals().serviceTax)];
  });

  constructor(
    protected readonly checkout: WholesaleCheckout,
    protected readonly order: CheckoutSalesforceCustomerService,
  ) {}
}
