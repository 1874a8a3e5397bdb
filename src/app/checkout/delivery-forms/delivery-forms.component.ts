import { Component, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { TotalDockComponent } from '../total-dock.component';
import type { OrderDraft } from '../order-draft';

/** Delivery or pick-up, where and when; in a sale, the buyer's contact. */
@Component({
  selector: 'vendaro-delivery-forms',
  imports: [ButtonComponent, IonContent, TotalDockComponent],
  templateUrl: './delivery-forms.component.html',
})
export class DeliveryFormsComponent {
  readonly order = input.required<OrderDraft>();
  /** The customer is back from adding an address: the list opens at once. */
  readonly popupAddress = input(false);
  /** A partner wants to change how his buyer pays. */
  readonly switchPayment = output();
  readonly changeNextStep = output();
}
