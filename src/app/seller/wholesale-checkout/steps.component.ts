import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import { stepsFor, stations, titles } from '../../checkout/checkout-new/checkout-steps';
import { CheckoutFrameComponent } from '../../checkout/checkout-frame.component';
import { calledOffText, unconfirmedText } from '../../checkout/purchase-texts';
import { StepBarComponent } from '../../checkout/step-bar.component';
import { leaveForOrders } from '../../checkout/success/after-order';
import { WholesaleCheckout } from './wholesale-checkout';

addIcons({ alertCircle });

const road = stepsFor({ sells: false });

/** The frame of a wholesale checkout, with the bar of its steps or why the last confirmation has no thanks. */
@Component({
  selector: 'app-steps',
  imports: [CheckoutFrameComponent, IonIcon, StepBarComponent],
  templateUrl: './steps.component.html',
  styles: ':host { display: contents }',
})
export class StepsComponent {
  readonly marketId = input.required<string>();

  protected readonly steps = road.map((step) => stations[step]);
  protected readonly titles = road.map((step) => titles[step]);
  /** They tell the customer to look at his orders. */
  protected readonly ordersTexts = [unconfirmedText, calledOffText];

  constructor(
    protected readonly checkout: WholesaleCheckout,
    private readonly navController: NavController,
  ) {}

  protected showOrders(): Promise<void> {
    return leaveForOrders(this.navController);
  }
}
