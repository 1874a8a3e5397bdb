import type { RecurringPurchase } from '../../checkout/recurring-purchase.service';
import { toCents } from '../../shell/widgets/to-cents';

type Amounts = Partial<
  Record<
    keyof Pick<RecurringPurchase, 'total_recurrence_price' | 'origin_service_tax' | 'origin_delivery_tax'>,
    unknown
  >
>;

/** Products and fees. Servers may write an amount as text; a missing one counts nothing. */
export function totalPaid({
  total_recurrence_price,
  origin_service_tax,
  origin_delivery_tax,
}: Amounts): number {
  const amounts = [total_recurrence_price, origin_service_tax, origin_delivery_tax].map(
    (amount) => Number(amount) || 0,
  );
  return toCents(amounts.reduce((sum, amount) => sum + amount));
}
