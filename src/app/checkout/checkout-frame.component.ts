import { Component, input, output } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';
import { BackArrowComponent } from '../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../shell/widgets/load-failed.component';
import { ClosedCartComponent } from './closed-cart.component';
import { LateOrderComponent } from './late-order.component';
import { LoadingAnimationComponent } from './loading-animation.component';

addIcons({ chevronBackOutline });

/**
 * The band of a checkout, and under it what takes the place of the steps while none can be shown. What a page puts
 * inside the element stands in the band: its steps or a red note under the bar, and `.v-tabs` where there is no
 * heading.
 */
@Component({
  selector: 'app-checkout-frame',
  imports: [
    BackArrowComponent,
    ClosedCartComponent,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    LateOrderComponent,
    LoadFailedComponent,
    LoadingAnimationComponent,
  ],
  templateUrl: './checkout-frame.component.html',
  styles: `
    :host {
      display: contents;
    }
    ion-header ::ng-deep > .v-note {
      max-height: 30dvh;
      margin: 0 var(--v-3) var(--v-3);
      overflow-y: auto;
      font-size: min(var(--v-t-body), 5vw);
      line-height: min(var(--v-l-body), 7vw);
    }
  `,
})
export class CheckoutFrameComponent {
  readonly marketId = input.required<string>();
  readonly heading = input<string>();
  readonly state = input.required<'loading' | 'failed' | 'closed' | 'confirming' | 'ready'>();
  /** The way back leads to the step before, not to the cart. */
  readonly hasPrevious = input(false);

  readonly previous = output();
  readonly retry = output();
}
