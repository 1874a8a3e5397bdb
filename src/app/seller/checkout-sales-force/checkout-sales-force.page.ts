import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '../../shell/core/modal-controller';
import { StepDockComponent } from '../wholesale-checkout/step-dock.component';
import { StepOneComponent } from '../wholesale-checkout/step-one.component';
import { StepsComponent } from '../wholesale-checkout/steps.component';
import { SuccessSalesForceModal } from '../wholesale-checkout/success-sales-force.modal';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';
import { CheckoutSalesForceService } from './checkout-sales-force.service';
import { StepThreeComponent } from './step-three.component';
import { StepTwoComponent } from './step-two.component';

/** A salesperson closes a wholesale sale: by payment link, Pix or bank slip. */
@Component({
  selector: 'app-checkout-sales-force',
  imports: [
    IonContent,
    StepDockComponent,
    StepOneComponent,
    StepsComponent,
    StepThreeComponent,
    StepTwoComponent,
  ],
  providers: [WholesaleCheckout, CheckoutSalesForceService],
  templateUrl: './checkout-sales-force.page.html',
  styleUrl: '../wholesale-checkout/page.scss',
})
export class CheckoutSalesForcePage {
  /** From the address. */
  readonly id = input.required<string>();
  readonly cartId = input.required<string>();

  protected readonly actions = { 1: 'Avançar', 2: 'Continuar', 3: 'Confirmar Venda' };

  constructor(
    protected readonly checkout: WholesaleCheckout,
    protected readonly checkoutSalesForceService: CheckoutSalesForceService,
    private readonly modalController: ModalController,
  ) {}

  /** Ionic keeps the page alive under the store's front, where the salesperson may change the cart. */
  ionViewWillEnter(): void {
    this.checkout.open({ marketId: this.id(), cartId: this.cartId() });
  }

  protected async goToCheckout(): Promise<void> {
    const { step } = this.checkout;
    if (step() === 1) return this.checkoutSalesForceService.startPayment();
    if (step() === 2) return step.set(3);
    // This modal is loaded with the page, so that no failed download keeps a placed sale from being told.
    await this.checkoutSalesForceService.sell((orderId) =>
      SuccessSalesForceModal.open(this.modalController, orderId),
    );
  }
}
