import { Component, computed, effect, input, output, resource, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import { UserService } from '../../account/user.service';
import { LoadingService } from '../../shell/core/loading.service';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import type { OrderDraft } from '../order-draft';
import { valueOf } from '../read-value';
import { TotalDockComponent } from '../total-dock.component';
import { inCents, less } from '../totals';

addIcons({ alertCircle });

/** The customer's credit, and the term of his bank slip. */
@Component({
  selector: 'vendaro-billet',
  imports: [
    ButtonComponent,
    IonContent,
    IonIcon,
    IonRadio,
    IonRadioGroup,
    LoadFailedComponent,
    NumberToBRLPipe,
    TotalDockComponent,
  ],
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
  protected readonly deadlines = resource({
    loader: () => {
      const [{ external_code }, { products_lines_ids }] = [this.order().market(), this.order().cart()];
      const read = () => this.userService.getSalesForceDeadlines(external_code ?? '', products_lines_ids);
      return this.loading.during(read, 'Carregando...');
    },
  });

  constructor(
    private readonly userService: UserService,
    private readonly loading: LoadingService,
  ) {
    effect(() => {
      const first = valueOf(this.deadlines)?.at(0);
      untracked(() => this.order().payment.chooseDeadline(first));
    });
  }

  protected selectDeadLine(id: unknown): void {
    this.order().payment.chooseDeadline(valueOf(this.deadlines)?.find((deadline) => deadline.id === id));
  }
}
