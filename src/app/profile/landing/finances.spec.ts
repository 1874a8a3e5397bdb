import type { ExternalSaleProfile } from '../../account/user.model';
import { financesOf } from './finances';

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
