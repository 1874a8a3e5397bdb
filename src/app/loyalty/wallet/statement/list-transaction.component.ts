/*
 * Shows wallet transactions as statement lines under a chosen filter. The parent hands in the raw
 * records, the filter starts with everything, and one computed value passes both to
 * `statementLines`, which groups, dates and sorts.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, input, signal } from '@angular/core';
import type { CashbackTransaction } from '../../../checkout/cashback.model';
import { OrderDatePipe } from '../../../orders/order-date.pipe';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { type StatementFilter, statementFilters, statementLines } from './statement-lines';

/** What came into the wallet and what left it. */
@Component({
  selector: 'vendaro-cashback-list-transaction',
  imports: [NumberToBRLPipe, OrderDatePipe, TitleCasePipe],
  templateUrl: './list-transaction.component.html',
  styleUrl: '../kinds.scss',
  styles: `
    .v-strip {
      gap: 5px;
    }
    .v-line {
      align-items: baseline;
      padding-block: var(--v-3);
    }
    i {
      flex: none;
      width: 10px;
      height: 10px;
      border-radius: 50%;
      background: currentColor;
    }
    b {
      font-size: var(--v-t-body);
    }
    span {
      white-space: nowrap;
    }
  `,
  host: { class: 'v-stack' },
})
export class ListTransactionComponent {
  readonly transactions = input.required<CashbackTransaction[]>();

  /**
   * Kept as a member because a template reaches only what its component holds.
   */
  protected readonly filters = statementFilters;
  protected readonly filter = signal<StatementFilter>('Tudo');
  /**
   * Runs again when the records or the filter change, not as time passes: `statementLines` reads
   * the clock at each run.
   */
  protected readonly lines = computed(() => statementLines(this.transactions(), this.filter()));
}
