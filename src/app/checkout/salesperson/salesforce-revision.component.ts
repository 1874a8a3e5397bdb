/*
 * Shows the sale held in the order draft for a last look and, on confirmation, asks the parent to
 * place it. What is shown and whether it may be confirmed are computed from the draft's signals,
 * so they follow its changes. The payment type splits the rules: a bank slip brings in credit,
 * deadline and delivery, a payment link doesn't.
 */
import { Component, computed, input, output, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle, locationOutline } from 'ionicons/icons';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { addressText } from '../address-text';
import type { OrderDraft } from '../order-draft';
import { linesOf } from '../revision/amount-lines';
import { AmountsComponent } from '../revision/amounts.component';
import { InvoiceQuestionComponent } from '../revision/invoice-question.component';
import { PurchaseListComponent } from '../revision/purchase-list.component';
import { SaleContactComponent } from '../revision/sale-contact.component';
import { TotalDockComponent } from '../total-dock.component';
import { isInGoodStanding } from './sale-rules';

addIcons({ alertCircle, locationOutline });

/** What a salesperson is about to sell to his customer in a store. */
@Component({
  selector: 'app-salesforce-revision',
  imports: [
    AmountsComponent,
    ButtonComponent,
    InvoiceQuestionComponent,
    IonContent,
    IonIcon,
    LoadFailedComponent,
    PurchaseListComponent,
    SaleContactComponent,
    TotalDockComponent,
  ],
  templateUrl: './salesforce-revision.component.html',
  styleUrl: '../step.scss',
})
export class SalesforceRevisionComponent {
  readonly order = input.required<OrderDraft>();
  readonly doCheckoutSalesforce = output();

  protected readonly addressText = addressText;
  protected readonly bySlip = computed(() => this.order().selectedTypePayment() === 'boleto');
  /** The buyer of a link says himself where the goods go. */
  protected readonly delivers = computed(() => this.bySlip() && this.order().isDelivery());
  protected readonly amounts = computed(() => linesOf(this.order()));
  /**
   * A credit that isn't there counts as lacking too, because `isInGoodStanding` is false for null
   * and undefined. With a payment link this is false whatever the account says.
   */
  protected readonly lacksCredit = computed(
    () => this.bySlip() && !isInGoodStanding(this.order().reads.customerCredit()),
  );
  /**
   * Both ways of paying need a cellphone. A link needs nothing more, while a slip also needs an
   * account in good standing, a chosen deadline and an order that reaches the customer.
   */
  protected readonly mayConfirm = computed(() => {
    const order = this.order();
    if (!order.contact().cellphone || this.lacksCredit()) return false;
    return !this.bySlip() || (!!order.payment.billetDeadline() && order.reachesCustomer());
  });
  /**
   * Undefined as long as the template doesn't render the question, in which case `advance` goes
   * straight on.
   */
  private readonly invoiceQuestion = viewChild(InvoiceQuestionComponent);

  /**
   * Emits only if the invoice question doesn't insist on an answer first.
   */
  protected advance(): void {
    if (!this.invoiceQuestion()?.insists()) this.doCheckoutSalesforce.emit();
  }
}
