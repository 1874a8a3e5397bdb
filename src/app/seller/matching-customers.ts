import type { SellerCustomer } from '../account/user.model';

const searchedFields = ['external_id', 'fantasy_name', 'name', 'document'] as const;

/** The customers of whom one field holds the text; case and accents don't count. */
export function matchingCustomers(customers: readonly SellerCustomer[], text: string): SellerCustomer[] {
  const wanted = plain(text);
  return customers.filter((customer) =>
    searchedFields.some((field) => {
      const value = customer[field];
      return value != null && plain(String(value)).includes(wanted);
    }),
  );
}

function plain(text: string): string {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '');
}
