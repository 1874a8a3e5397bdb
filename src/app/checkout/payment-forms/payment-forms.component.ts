import { Component, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { TotalDockComponent } from '../total-dock.component';
import type { Cart } from '../../cart/cart.model';
import type { MissingProductAnswer } from '../../cart/checkout-request.model';
import type { Market } from '../../markets/market.model';
import type { PaymentDraft } from '../payment-draft';

/** How an order is paid: in the checkout, and when its payment is changed. */
@Component({
  selector: 'vendaro-payment-forms',
  imports: [ButtonComponent, IonContent, TotalDockComponent],
  templateUrl: './payment-forms.component.html',
})
export class PaymentFormsComponent {
  readonly payment = input.required<PaymentDraft>();
  readonly cart = input.required<Cart>();
  /** Without it there is no bank slip and no frequency. */
  readonly market = input<Market>();
  readonly pageChangePayment = input(false);
  /** The bank slip is chosen, and the store has terms for this cart. */
  readonly billetSelected = output();
  readonly changeNextStep = output();
  /** In the place of the next step, when a payment is changed. */
  readonly doChangePayment = output<MissingProductAnswer>();
}
