import type { SellerCustomer } from '../account/user.model';

export type FinanceFlag = keyof SellerCustomer['history_finance'];

/** A flag may come as a truth, a number or a text; a customer may come without any. */
export function hasFlag(customer: Partial<SellerCustomer>, flag: FinanceFlag): boolean {
  return !!customer.history_finance?.[flag];
}
