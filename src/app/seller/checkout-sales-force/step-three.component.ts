/*
 * Sums up a sale before the salesperson confirms it, reading the cart and the totals from the
 * checkout and the payment and contact from the sale service. The chosen kind decides what is
 * shown: a bank slip carries its term in brackets, while the other kinds show the contact to which
 * the link or code goes. If the taxes could not be read, a retry appears above the rest.
 */
import { Component, computed } from '@angular/core';
import { feeLine } from '../../checkout/revision/amount-lines';
import { AmountsComponent } from '../../checkout/revision/amounts.component';
import { PurchaseListComponent } from '../../checkout/revision/purchase-list.component';
import { SaleContactComponent } from '../../checkout/revision/sale-contact.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { cartLines } from '../wholesale-checkout/cart-lines';
import { CustomerAddressComponent } from '../wholesale-checkout/customer-address.component';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';
import { CheckoutSalesForceService } from './checkout-sales-force.service';

/** What is about to be sold. */
@Component({
  selector: 'app-step-three',
  imports: [
    AmountsComponent,
    CustomerAddressComponent,
    LoadFailedComponent,
    PurchaseListComponent,
    SaleContactComponent,
  ],
  template: `
    @let kind = sale.paymentSelected();
    @let bySlip = kind.type === 'boleto_borcelo';
    @if (checkout.taxes.error() && !checkout.taxes.isLoading()) {
      <app-load-failed (retry)="checkout.taxes.reload()" />
    }
    @if (!bySlip) {
      <app-sale-contact [contact]="sale.sellerFormGroup.getRawValue()" />
    }
    <app-purchase-list [market]="checkout.basis().market" [items]="checkout.basis().cart.items" />
    <app-customer-address heading="Endereço de entrega" />
    <section class="v-card v-stack">
      <h2>Forma de pagamento</h2>
      <p class="fact">
        <img [src]="kind.icon" alt="" />{{ kind.label }}
        {{ bySlip ? '(' + (sale.selectedDeadline()?.descricao ?? '') + ')' : '' }}
      </p>
    </section>
    <app-amounts [lines]="amounts()" />
  `,
  styleUrl: '../../checkout/step.scss',
  host: { class: 'v-page v-stack' },
})
export class StepThreeComponent {
  /**
   * Starts from the lines of the cart and adds the fees in the order in which they are shown:
   * service, then delivery.
   */
  protected readonly amounts = computed(() => {
    const { cart, market } = this.checkout.basis();
    const lines = cartLines(cart, market);
    // Until the taxes have a value the service fee is left out, so that no amount is shown for it
    // too early. Reading the signal here also makes the list rebuild itself once the value
    // arrives.
    if (this.checkout.taxes.hasValue()) {
      lines.push(feeLine('Taxa de serviço', this.checkout.totals().serviceTax));
    }
    // Delivery is shown as a fixed 0 and doesn't depend on the taxes.
    lines.push(feeLine('Taxa de entrega', 0));
    return lines;
  });

  constructor(
    protected readonly checkout: WholesaleCheckout,
    protected readonly sale: CheckoutSalesForceService,
  ) {}
}
