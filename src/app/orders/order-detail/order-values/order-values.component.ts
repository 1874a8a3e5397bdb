import { Component, computed, input, output } from '@angular/core';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import type { Order } from '../../order.model';
import { isPaid, wasNeverPaid } from '../../order-rules';
import { paymentBoxes } from './payment-boxes';

/** How an order was paid, and what its total is made of. */
@Component({
  selector: 'app-order-values',
  imports: [NumberToBRLPipe],
  templateUrl: './order-values.component.html',
  styleUrl: './order-values.component.scss',
})
export class OrderValuesComponent {
  readonly order = input.required<Order>();
  readonly pixAsked = output();

  protected readonly payments = computed(() => paymentBoxes(this.order()));
  protected readonly totalLabel = computed(() => {
    const order = this.order();
    // Of a sale, somebody else has paid.
    if (isPaid(order)) return order.is_c2c_order ? 'Total do pedido' : 'Você pagou';
    return wasNeverPaid(order) ? 'Não foi pago' : 'Total do pedido';
  });
}
