/*
 * Shows four finance flags of a customer as a row of icons with captions, in a fixed order. The
 * looks are computed from the customer and from the credit text, so they are rebuilt when either
 * input changes, and the template only loops over them.
 */
import { Component, computed, input } from '@angular/core';
import type { SellerCustomer } from '../account/user.model';
import { type FinanceFlag, hasFlag } from './finance-flags';

interface Look {
  icon: string;
  text: string;
  /** For screen readers, where only the icon tells the two states apart. */
  alt?: string;
}

/** How a customer stands: recent sale, credit, block and overdue payments. */
@Component({
  selector: 'app-finance-flags',
  template: `
    <ul class="v-small">
      @for (look of looks(); track $index) {
        <li>
          <img width="24" height="24" [src]="'assets/imgs/icons/' + look.icon" [alt]="look.alt ?? ''" />
          <span>{{ look.text }}</span>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(3.75rem, 1fr));
      gap: var(--v-2);
      color: var(--v-ink-2);
    }
    li {
      display: grid;
      place-content: start center;
      justify-items: center;
      gap: var(--v-1);
      text-align: center;
      white-space: pre-line;
    }
  `,
})
export class FinanceFlagsComponent {
  readonly customer = input.required<SellerCustomer>();
  /** The text for a customer who has credit. */
  readonly limitText = input('Limite disponivel');

  /**
   * Each flag picks one of two looks, so there are four entries whatever the customer holds, and
   * tracking them by index keeps each in its place. A `past_due_amount` of 0 gives "Não vencido",
   * one of 640.5 gives "Vencido". The line break in "Venda\nRecente" shows because the styles set
   * `pre-line`.
   */
  protected readonly looks = computed<Look[]>(() => {
    // Goes by truthiness: a customer without `history_finance` gets the second look of each pair.
    const has = (flag: FinanceFlag) => hasFlag(this.customer(), flag);
    return [
      has('has_recente_sale')
        ? { icon: 'order-recente.svg', text: 'Venda\nRecente', alt: 'Com' }
        : { icon: 'no-has-recente-sale.svg', text: 'Venda\nRecente', alt: 'Sem' },
      has('has_limit')
        ? { icon: 'limit-financial.svg', text: this.limitText() }
        : { icon: 'no-limit.svg', text: 'Sem limite' },
      has('has_bloked')
        ? { icon: 'true-bloked.svg', text: 'Bloqueado' }
        : { icon: 'no-cancel.svg', text: 'Não bloqueado' },
      has('past_due_amount')
        ? { icon: 'true-vencimento.svg', text: 'Vencido' }
        : { icon: 'no-vencido.svg', text: 'Não vencido' },
    ];
  });
}
