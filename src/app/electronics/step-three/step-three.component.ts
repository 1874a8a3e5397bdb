import { Component, effect, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { ClosedCartComponent } from '../../checkout/closed-cart.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { CheckoutDoverService } from '../checkout-dover.service';
import { FollowOrderComponent } from '../follow-order/follow-order.component';
import { CartPackages } from './cart-packages';
import { DataPurchaseComponent } from './data-purchase.component';
import { DataResumeComponent } from './data-resume.component';

/** The packages that are ordered, and under them those still to pay. */
@Component({
  selector: 'app-step-three',
  imports: [
    ClosedCartComponent,
    DataPurchaseComponent,
    DataResumeComponent,
    FollowOrderComponent,
    IonContent,
    IonSpinner,
    LoadFailedComponent,
  ],
  template: `
    <ion-content id="contentStepThree" class="v-on-ground">
      <div class="v-page v-stack">
        <div class="v-sec"><h2>Revise e confirme sua compra</h2></div>
        <app-follow-order [packages]="checkoutDoverService.finishedPackages()" />
        @if (cartPackages.split() === 'loading') {
          <p class="v-card v-row v-muted" role="status"><ion-spinner aria-hidden="true" />Carregando...</p>
        } @else if (cartPackages.split() === 'failed') {
          <app-load-failed (retry)="cartPackages.splitOrder()" />
        } @else if (
          checkoutDoverService.packages().length + checkoutDoverService.finishedPackages().length === 0
        ) {
          <app-closed-cart />
        }
        @for (item of checkoutDoverService.packages(); track item.id) {
          <app-data-purchase [item]="item" />
        }
        @if (checkoutDoverService.packages().length > 0 && checkoutDoverService.resume(); as resume) {
          <app-data-resume [resume]="resume" />
        }
      </div>
    </ion-content>
  `,
  styleUrl: '../../checkout/step.scss',
  styles: ':host { display: flex; flex: 1; flex-direction: column; min-height: 0 }',
})
export class StepThreeComponent {
  private readonly content = viewChild(IonContent);

  constructor(
    protected readonly checkoutDoverService: CheckoutDoverService,
    protected readonly cartPackages: CartPackages,
  ) {
    effect(() => {
      if (checkoutDoverService.finishedPackages().length > 0) void this.content()?.scrollToTop();
    });
  }
}
