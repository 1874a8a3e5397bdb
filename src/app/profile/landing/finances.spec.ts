import type { ExternalSaleProfile } from '../../account/user.model';
import { financesOf, refreshedProfile } from './finances';

const profile = (fields: object) => fields as ExternalSaleProfile;

it.each([
  { c2c_seller: true, stored: null, finances: { of: 'customers' } },
  {
    c2c_seller: false,
    stored: { is_seller: true, is_customer: true, external_id: 'R1' },
    finances: { of: 'customers' },
  },
  {
    c2c_seller: false,
    stored: { is_customer: true, external_id: 'C1' },
    finances: { of: 'himself', idClient: 'C1' },
  },
  { c2c_seller: false, stored: { is_customer: true, external_id: null }, finances: undefined },
  { c2c_seller: false, stored: null, finances: undefined },
])('partner $c2c_seller with $stored sees $finances', ({ c2c_seller, stored, finances }) => {
  expect(financesOf({ c2c_seller }, stored && profile(stored))).toEqual(finances);
});

it("a refresh keeps a salesperson's customers, and renews a customer's own record", () => {
  const stored = profile({ customer: [{ id: 1 }] });
  expect(refreshedProfile(profile({ is_seller: true, customer: null }), stored).customer).toEqual([
    { id: 1 },
  ]);
  expect(refreshedProfile(profile({ is_customer: true, customer: { id: 2 } }), stored).customer).toEqual({
    id: 2,
  });
});
