import { Component, computed, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import type { OrderDraft } from '../order-draft';
import { PaymentTermsComponent } from '../payment-terms.component';
import { TotalDockComponent } from '../total-dock.component';
import { inCents, less } from '../totals';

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
      { label: 'Crédito utilizado', amount: less(credit_limit, tolerance_limit), color: 'amber' },
      { label: 'Crédito disponível', amount: tolerance_limit ?? 0, color: 'green' },
    ];
  });
  /** The credit has to cover the total before its discounts. */
  protected readonly isAboveCredit = computed(
    () => inCents(this.order().totals().total) > inCents(this.credit()?.tolerance_limit),
  );
}
