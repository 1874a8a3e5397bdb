import { Component, computed, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import type { PaymentDeadline } from '../../account/user.model';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { roundMoney, takeOff } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { keptTerm } from '../kept-term';
import type { OrderDraft } from '../order-draft';
import { PaymentTermsComponent } from '../payment-terms.component';
import { TotalDockComponent } from '../total-dock.component';

addIcons({ alertCircle });

/** The customer's credit, and the term of his bank slip. */
@Component({
  selector: 'vendaro-billet',
  imports: [ButtonComponent, IonContent, IonIcon, NumberToBRLPipe, PaymentTermsComponent, TotalDockComponent],
  templateUrl: './billet.component.html',
  styleUrls: ['../step.scss', './billet.component.scss'],
})
export class BilletComponent {
  readonly order = input.required<OrderDraft>();
  readonly changeNextStep = output();

  private readonly credit = computed(() => this.order().payment.billetUserBalance());
  protected readonly boxes = computed(() => {
    const { credit_limit, tolerance_limit } = this.credit() ?? {};
    return [
      { label: 'Crédito liberado', amount: credit_limit ?? 0, color: 'blue' },
      { label: 'Crédito utilizado', amount: takeOff(credit_limit, tolerance_limit), color: 'amber' },
      { label: 'Crédito disponível', amount: tolerance_limit ?? 0, color: 'green' },
    ];
  });
  /** The credit has to cover the total before its discounts. */
  protected readonly isAboveCredit = computed(
    () => roundMoney(this.order().totals().total) > roundMoney(this.credit()?.tolerance_limit),
  );

  /** The step is made anew whenever the customer comes back to it. */
  protected takeListed(terms: PaymentDeadline[] | undefined): void {
    const { payment } = this.order();
    if (terms) payment.chooseDeadline(keptTerm(terms, payment.billetDeadline()));
  }
}
