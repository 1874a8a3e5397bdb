/*
 * Runs the customer search over two customers, with texts that hit different fields.
 */
import type { SellerCustomer } from '../account/user.model';
import { matchingCustomers } from './matching-customers';

const port = {
  external_id: 'C1',
  fantasy_name: 'CAFÉ DO PORTO',
  name: 'Porto Ltda',
  document: '90100203000142',
};
/**
 * Has no fantasy name, so the search for "null" proves that an empty field isn't read as that
 * word.
 */
const unnamed = { external_id: 'C2', fantasy_name: null, name: 'Sônia Vale', document: '10020031211' };
const customers = [port, unnamed] as SellerCustomer[];

// An empty text finds everybody, and "0001" matches inside a document.
it.each([
  { text: '', found: [port, unnamed] },
  { text: 'cafe', found: [port] },
  { text: 'SÔNIA', found: [unnamed] },
  { text: 'vale ', found: [unnamed] }, // a keyboard's suggestion ends with a blank
  { text: '0001', found: [port] },
  { text: 'c', found: [port, unnamed] },
  { text: 'null', found: [] },
])('"$text" finds $found.length', ({ text, found }) => {
  expect(matchingCustomers(customers, text)).toEqual(found);
});
