import type { SellerCustomer } from '../account/user.model';
import { searchFor } from '../shell/widgets/without-accents';

const searchedFields = ['external_id', 'fantasy_name', 'name', 'document'] as const;

/** The customers of whom one field holds the text; case and accents don't count. */
export function matchingCustomers(customers: readonly SellerCustomer[], text: string): SellerCustomer[] {
  const isMeant = searchFor(text);
  return customers.filter((customer) => searchedFields.some((field) => isMeant(customer[field])));
}
