import { buyerOf, type StoredBuyer } from './buyer';
import type { Market } from './market.model';

const seller = { user: { id: 5 }, profile: { is_seller: true, seller: { document: '222' } } };
const company = { user: { id: 6, external_sale_profile: { is_customer: true, document: '333' } } };
const customer = { document: '444' };
const flow = { id: 109, is_salesforce_flow: true };
const wholesale = { id: 301, is_salesforce_galpori: true };

const buyer = (market: object, stored: object) => buyerOf(market as Market, stored as StoredBuyer);

it.each([
  { who: 'a customer', market: flow, stored: { user: { id: 1 } }, document: undefined },
  { who: 'a company that buys for itself', market: wholesale, stored: company, document: '333' },
  { who: "a salesperson's customer", market: flow, stored: { ...seller, customer }, document: '444' },
  { who: 'a wholesale customer', market: wholesale, stored: { ...seller, customer }, document: '444' },
  { who: 'a salesperson in an ordinary store', market: { id: 101 }, stored: { ...seller, customer } },
  { who: 'a single sale', market: flow, stored: { ...seller, customer, singleSale: true }, document: '222' },
  {
    who: 'a single sale without a document',
    market: flow,
    stored: { profile: { is_seller: true }, singleSale: true },
  },
  { who: 'a salesperson who chose nobody', market: flow, stored: seller, lacks: true },
])('fills the carts of $who under $document', ({ market, stored, document, lacks = false }) => {
  expect(buyer(market, stored)).toMatchObject({ cartDocument: document, lacksCustomer: lacks });
});

it.each([
  { user: true, customer: undefined, pays: true },
  { user: true, customer: false, pays: false },
  { user: false, customer: true, pays: true },
])('user $user, customer $customer: pays ICMS $pays', ({ user, customer, pays }) => {
  const stored = {
    user: { will_pay_icms: user },
    customer: customer === undefined ? null : { will_pay_icms: customer },
  };
  expect(buyer(flow, stored).paysIcms).toBe(pays);
});
