import { Component, computed, input, model } from '@angular/core';
import { OrderDatePipe } from '../../orders/order-date.pipe';
import type { FinancialTitle } from '../partner.model';
import { ReaisPipe } from '../reais.pipe';

/** Colours by the number of a title's status: overdue, about to fall due, on time. */
const badges = new Map<number | undefined, string>([
  [0, 'is-red'],
  [1, 'is-amber'],
  [2, 'is-green'],
]);

/** One title: its head, and all that is known of it once that is tapped. */
@Component({
  selector: 'app-title-entry',
  imports: [OrderDatePipe, ReaisPipe],
  templateUrl: './title-entry.component.html',
  styleUrl: './title-entry.component.scss',
})
export class TitleEntryComponent {
  readonly entry = input.required<FinancialTitle>();
  readonly expanded = model(false);

  protected readonly badge = computed(() => badges.get(this.entry().status?.status) ?? 'is-blue');
}
