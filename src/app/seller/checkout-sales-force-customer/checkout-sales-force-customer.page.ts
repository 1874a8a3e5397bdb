/*
 * Leads a customer through three checkout steps: the start, the payment and the review.
 * WholesaleCheckout holds the current step and the loaded basis, and
 * CheckoutSalesforceCustomerService holds the payment; both are provided here, so they live as
 * long as the page. One button drives the whole path through nextStep(), with its label and its
 * blocked state computed from those two services. A successful purchase leads on to the success
 * route.
 */
import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { successOpener, successRoute } from '../../checkout/success-route';
import { ModalController } from '../../shell/core/modal-controller';
import { StepDockComponent } from '../wholesale-checkout/step-dock.component';
import { StepOneComponent } from '../wholesale-checkout/step-one.component';
import { StepsComponent } from '../wholesale-checkout/steps.component';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';
import { CheckoutSalesforceCustomerService } from './checkout-salesforce-customer.service';
import { StepThreeComponent } from './step-three.component';
import { StepTwoComponent } from './step-two.component';

/** A customer of the sales force buys for his own company: by saved card, Pix or bank slip. */
@Component({
  selector: 'app-checkout-sales-force-customer',
  imports: [
    IonContent,
    StepDockComponent,
    StepOneComponent,
    StepsComponent,
    StepThreeComponent,
    StepTwoComponent,
  ],
  providers: [WholesaleCheckout, CheckoutSalesforceCustomerService],
  templateUrl: './checkout-sales-force-customer.page.html',
  styleUrl: '../wholesale-checkout/page.scss',
})
export class CheckoutSalesForceCustomerPage {
  /** From the address. */
  readonly id = input.required<string>();
  readonly cartId = input.required<string>();

  private readonly order = this.checkoutSalesforceCustomerService;
  /**
   * Turns true at the first tap on the button, which changes its label from 'Avançar' to
   * 'Continuar' for steps 1 and 2.
   */
  private readonly hasBegun = this.checkout.choice(false);
  protected readonly action = computed(() => {
    if (this.checkout.step() === 3) return 'Finalizar compra';
    return this.hasBegun() ? 'Continuar' : 'Avançar';
  });
  /** A card payment never blocks the button: a tap on it asks for what is missing. */
  protected readonly isBlocked = computed(() => {
    // Step 3 waits for the taxes. In step 2 a bank slip blocks until a term is chosen, since
    // payment() is undefined without one; Pix has a payment at once.
    const step = this.checkout.step();
    if (step === 3) return !this.checkout.taxes.hasValue();
    return step === 2 && this.order.paymentSelected().type === 'boleto_borcelo' && !this.order.payment();
  });

  constructor(
    protected readonly checkout: WholesaleCheckout,
    protected readonly checkoutSalesforceCustomerService: CheckoutSalesforceCustomerService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  /** Ionic keeps the page alive under the store's front, where the customer may change the cart. */
  ionViewWillEnter(): void {
    // Runs at each entry, not just at creation, so a cart changed in the meantime is opened anew.
    this.checkout.open({ marketId: this.id(), cartId: this.cartId() });
  }

  /**
   * The page can outlive its view, so the security code is dropped here instead of waiting for its
   * destruction. The number of instalments goes with it.
   */
  ionViewDidLeave(): void {
    this.order.forgetCode();
  }

  protected async nextStep(): Promise<void> {
    const { step } = this.checkout;
    this.hasBegun.set(true);
    // Step 1 moves to the payment, and step 3 buys. In step 2 a complete payment goes straight to
    // the review; otherwise the card's details are asked for, as a bank slip without a term is
    // covered by isBlocked.
    if (step() === 1) this.order.startPayment();
    else if (step() === 3) await this.buy();
    else if (this.order.payment()) step.set(3);
    else await this.installmentsModal();
  }

  /** Asks for the card's code and the instalments. A customer without a card chooses one first. */
  protected async installmentsModal(): Promise<void> {
    // Checked twice because the list of cards can be closed without a choice, and then there is
    // nothing to ask a code for.
    if (!this.order.selectedCreditCard()) await this.openListCard();
    if (!this.order.selectedCreditCard()) return;
    const { InstallmentsSelectModal } = await import('./installments-select.modal');
    const advances = await InstallmentsSelectModal.open(this.modalController, this.order);
    if (advances) this.checkout.step.set(3);
  }

  protected async openListCard(): Promise<void> {
    const { ListPaymentCardModal } = await import('../../checkout/list-payment-card/list-payment-card.modal');
    const card = await ListPaymentCardModal.open(
      this.modalController,
      'credit-card',
      this.order.creditCards(),
    );
    // Closing the list without a card leaves the earlier choice untouched.
    if (card) this.order.chooseCard(card);
  }

  private async buy(): Promise<void> {
    // The user is taken before the purchase starts, so the success route is built with the name
    // that was valid at the tap.
    const { user } = this.checkout.basis();
    await this.order.buy(
      successOpener(this.navController, ({ orderId, isPix }) =>
        successRoute(this.id(), orderId, user.first_name, isPix),
      ),
    );
  }
}
