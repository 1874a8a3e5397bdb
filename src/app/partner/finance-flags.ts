import type { SellerCustomer } from '../account/user.model';

export type FinanceFlag = keyof SellerCustomer['history_finance'];

/** The server sends a flag as a boolean, a number or a text, and some customers without any. */
export function hasFlag(customer: Partial<SellerCustomer>, flag: FinanceFlag): boolean {
  return !!customer.history_finance?.[flag];
}
