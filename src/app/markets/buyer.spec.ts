/*
 * Checks the two decisions of `buyerOf` that cost money when wrong: under whose document a cart is
 * kept, and whether prices carry ICMS. The tables combine the same few people and stores.
 */
import { type Buyer, buyerOf } from './buyer';
import type { Visit } from './visit.model';

const seller = { user: { id: 5 }, profile: { is_seller: true, seller: { document: '222' } } };
const company = { user: { id: 6, external_sale_profile: { is_customer: true, document: '333' } } };
const customer = { document: '444' };
const flow = { id: 109, is_salesforce_flow: true };
const wholesale = { id: 301, is_salesforce_galpori: true };

/**
 * `buying` goes into both arguments, because `buyerOf` takes the user and profile from the person,
 * but the customer and single sale from the visit.
 */
const buyer = (market: object, buying: object): Buyer =>
  buyerOf({ user: null, profile: null, ...buying }, { market, ...buying } as Visit);

it.each([
  { who: 'a customer', market: flow, buying: { user: { id: 1 } }, document: undefined },
  { who: 'a company that buys for itself', market: wholesale, buying: company, document: '333' },
  { who: "a salesperson's customer", market: flow, buying: { ...seller, customer }, document: '444' },
  { who: 'a wholesale customer', market: wholesale, buying: { ...seller, customer }, document: '444' },
  { who: 'a salesperson in an ordinary store', market: { id: 101 }, buying: { ...seller, customer } },
  { who: 'a single sale', market: flow, buying: { ...seller, customer, singleSale: true }, document: '222' },
  {
    who: 'a single sale without a document',
    market: flow,
    buying: { profile: { is_seller: true }, singleSale: true },
  },
  { who: 'a salesperson who chose nobody', market: flow, buying: seller, lacks: true },
])('fills the carts of $who under $document', ({ market, buying, document, lacks = false }) => {
  // Rows without `document` expect undefined. In a single sale the salesperson's 222 wins although
  // customer 444 is set. Store 101 has neither sales flag, so 444 is passed over there too.
  expect(buyer(market, buying)).toMatchObject({ cartDocument: document, lacksCustomer: lacks });
});

it.each([
  { user: true, customer: undefined, pays: true },
  { user: true, customer: false, pays: false },
  { user: false, customer: true, pays: true },
])('user $user, customer $customer: pays ICMS $pays', ({ user, customer, pays }) => {
  // No customer becomes null, and the user's flag counts. A customer's false still beats the
  // user's true, since `??` skips only null and undefined.
  const buying = {
    user: { will_pay_icms: user },
    customer: customer === undefined ? null : { will_pay_icms: customer },
  };
  expect(buyer(flow, buying).paysIcms).toBe(pays);
});
