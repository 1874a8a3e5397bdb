import { type Amount, sumOf } from '../../shell/widgets/money';

type Paid = 'total_recurrence_price' | 'origin_service_tax' | 'origin_delivery_tax';

/** What the customer pays each time for products and fees. */
export function totalPaid(purchase: Partial<Record<Paid, Amount>>): number {
  return sumOf(purchase.total_recurrence_price, purchase.origin_service_tax, purchase.origin_delivery_tax);
}
