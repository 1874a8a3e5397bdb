import { Component, model, output } from '@angular/core';
import type { PaymentDeadline } from '../../account/user.model';
import { CreditPanelComponent } from '../../checkout/credit-panel.component';
import { PaymentTermsComponent } from '../../checkout/payment-terms.component';
import { WholesaleCheckout } from './wholesale-checkout';

/** The customer's credit and the terms of a bank slip. Each checkout decides which term a new list starts with. */
@Component({
  selector: 'app-sales-force-billet, app-sales-force-customer-billet',
  imports: [CreditPanelComponent, PaymentTermsComponent],
  template: `
    @let basis = checkout.basis();
    <app-credit-panel [balance]="checkout.balance()">
      <app-payment-terms
        [market]="basis.market"
        [cart]="basis.cart"
        [marked]="selectedDeadline()"
        (listed)="listed.emit($event)"
        (chosen)="selectedDeadline.set($event)"
      />
    </app-credit-panel>
  `,
})
export class BankSlipComponent {
  readonly selectedDeadline = model<PaymentDeadline>();
  readonly listed = output<PaymentDeadline[] | undefined>();

  constructor(protected readonly checkout: WholesaleCheckout) {}
}
