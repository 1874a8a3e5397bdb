import { Component, computed, input } from '@angular/core';
import type { CreditLimit } from '../account/user.model';
import { NumberToBRLPipe } from '../shell/widgets/number-to-brl.pipe';
import { creditUsage } from './credit-usage';

/** A customer's bank-slip credit, as the sales force sees it. */
@Component({
  selector: 'app-credit-bar',
  imports: [NumberToBRLPipe],
  template: `
    @let credit = balance();
    <section class="v-card v-stack">
      <h2>Saldo disponível</h2>
      <p class="v-price" [class.is-hero]="credit" [style.color]="'var(--v-' + usage().color + '-text)'">
        {{ credit ? 'R$ ' + (credit.tolerance_limit | numberToBRL) : 'Sem Limite diponível' }}
      </p>
      <div class="v-bar" [class]="'is-' + usage().color"><i [style.width.%]="usage().width"></i></div>
      <dl>
        <div>
          <dt class="v-small v-muted">Utilizado</dt>
          <dd class="v-num">{{ credit ? 'R$ ' + (credit.used_limit | numberToBRL) : '---' }}</dd>
        </div>
        <div>
          <dt class="v-small v-muted">Liberado</dt>
          <dd class="v-num">{{ credit ? 'R$ ' + (credit.credit_limit | numberToBRL) : '---' }}</dd>
        </div>
      </dl>
    </section>
  `,
  styles: `
    .v-price {
      overflow-wrap: anywhere;
      white-space: normal;
    }
    /* In large text the amount grows as far as it stays on one line. */
    .v-price.is-hero {
      font-size: min(var(--v-t-hero), 10vw);
      line-height: min(var(--v-l-hero), 12vw);
    }
    dl {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: var(--v-2);
    }
    dl > :last-child {
      margin-inline-start: auto;
      text-align: end;
    }
  `,
})
export class CreditBarComponent {
  /** Null for a customer without credit. */
  readonly balance = input.required<CreditLimit | null>();
  protected readonly usage = computed(() => creditUsage(this.balance()));
}
