import { Component, input } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { alertCircle, chevronBackOutline } from 'ionicons/icons';
import { roadOf, stations, titles } from '../../checkout/checkout-new/checkout-steps';
import { ClosedCartComponent } from '../../checkout/closed-cart.component';
import { LoadingAnimationComponent } from '../../checkout/loading-animation.component';
import { unconfirmedText } from '../../checkout/purchase.service';
import { StepBarComponent } from '../../checkout/step-bar.component';
import { leaveForOrders } from '../../checkout/success/after-order';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { WholesaleCheckout } from './wholesale-checkout';

addIcons({ alertCircle, chevronBackOutline });

const road = roadOf({ sells: false });

/** The band of a wholesale checkout, and what stands under it as long as no step can. */
@Component({
  selector: 'app-steps',
  imports: [
    ClosedCartComponent,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
    LoadingAnimationComponent,
    StepBarComponent,
  ],
  templateUrl: './steps.component.html',
  styles: `
    :host {
      display: contents;
    }
    .v-note {
      max-height: 30dvh;
      margin: 0 var(--v-3) var(--v-3);
      overflow-y: auto;
    }
  `,
})
export class StepsComponent {
  readonly marketId = input.required<string>();

  protected readonly steps = road.map((step) => stations[step]);
  protected readonly titles = road.map((step) => titles[step]);
  protected readonly unconfirmedText = unconfirmedText;

  constructor(
    protected readonly checkout: WholesaleCheckout,
    private readonly navController: NavController,
  ) {}

  protected showOrders(): Promise<void> {
    return leaveForOrders(this.navController);
  }
}
