import type { SellerCustomer } from '../../account/user.model';
import { searchFor } from '../../shell/widgets/without-accents';
import { type FinanceFlag, hasFlag } from '../finance-flags';

/** The customer list follows either a search or a filter, whichever came last. */
export type Narrowing = { text: string } | { flags: readonly FinanceFlag[] };

/** The customers who hold the text in one of their own fields, or who have any of the flags. */
export function narrowedCustomers(customers: SellerCustomer[], narrowing: Narrowing): SellerCustomer[] {
  if ('flags' in narrowing) {
    const { flags } = narrowing;
    if (flags.length === 0) return customers;
    return customers.filter((customer) => flags.some((flag) => hasFlag(customer, flag)));
  }
  const isMeant = searchFor(narrowing.text);
  return customers.filter((customer) => Object.values(customer).some((value) => isMeant(textOf(value))));
}

/** What a search finds in a field: no records within it, and nothing where it is 0 or false. */
function textOf(value: unknown): string {
  if (Array.isArray(value)) return value.filter((entry) => typeof entry !== 'object').join();
  const isPlain = typeof value === 'string' || typeof value === 'number' || value === true;
  return isPlain && value ? String(value) : '';
}
