/*
 * Serves the sales force: a salesperson's profile, the customers and their addresses. What a
 * person sees depends on `external_sale_profile` and `buyers`, which come with the sign-in.
 * Customers and addresses lie in the world, so an address that is added here appears in the next
 * list.
 */
import { withRange } from './addresses.ts';
import { area, signedIn } from './area.ts';
import { found } from './world/found.ts';
import type { Address } from './world/places.ts';
import { digits } from './world/text.ts';

/** What salespeople and their customers see of the sales force. */
export const seller = area('/commerce/api/accounts');

seller.get('/external-profile/', signedIn, (c) => {
  const profile = found(c.var.person.user.external_sale_profile);
  // A salesperson who sells in a store, `type_of_sale=1`, gets no distribution centres.
  if (c.req.query('type_of_sale') !== '1' || !profile.seller) return c.json(profile);
  // Copies both levels, since emptying `market_list` in place would take the centres from the
  // person for good.
  return c.json({ ...profile, seller: { ...profile.seller, market_list: [] } });
});

seller.get('/customers/', signedIn, (c) => {
  // Anyone else signed in gets an empty list, not a refusal.
  const isSeller = c.var.person.user.external_sale_profile?.is_seller;
  return c.json(isSeller ? c.env.world.customers : []);
});

seller.get('/customers/by-document/bxcore/resume/:document/', signedIn, (c) => {
  // The address may carry the document with dots and dashes, while it is compared as digits alone.
  const document = digits(c.req.param('document'));
  const { phone } = found(c.env.world.customers.find((customer) => customer.document === document));
  // The first two digits are the area code: "11900000000" splits into "11" and "900000000".
  return c.json({ ddd: phone.slice(0, 2), phone: phone.slice(2) });
});

/** The key is a customer's document, his code in the back office or his id, whichever fits first. */
seller.get('/customers/:key/', signedIn, (c) => {
  const { user, buyers } = c.var.person;
  const profile = user.external_sale_profile;
  const key = c.req.param('key');
  // A salesperson may read every customer, others only their own document and those in `buyers`.
  // Filtering before the search makes a forbidden customer look the same as one that does not
  // exist.
  const mayRead = c.env.world.customers.filter(
    ({ document }) =>
      profile?.is_seller === true || profile?.document === document || buyers.includes(document),
  );
  // The order decides when a key fits more than one field: a document wins over a code, and a code
  // over an id.
  const customer =
    mayRead.find(({ document }) => document === digits(key)) ??
    mayRead.find(({ external_id }) => external_id === key) ??
    mayRead.find(({ id }) => id === Number(key));
  return c.json(found(customer));
});

seller.get('/sellers/customers/:id/addresses/', signedIn, (c) => {
  const { world } = c.env;
  const addresses = world.customerAddresses[c.req.param('id')] ?? [];
  return c.json({ results: addresses.map((address) => withRange(world, address)) });
});

seller.post('/sellers/customers/:id/addresses/', signedIn, async (c) => {
  const { world } = c.env;
  // Stores the new list in the world when the customer has none, so that the `push` below lasts.
  const addresses = (world.customerAddresses[c.req.param('id')] ??= []);
  // The id stands after the spread and replaces one that was sent. Customer 3 with two addresses
  // gets 6000 + 30 + 2 = 6032, so it must be computed before the `push`.
  const address = {
    ...(await c.req.json<Address>()),
    id: 6000 + Number(c.req.param('id')) * 10 + addresses.length,
  };
  addresses.push(address);
  return c.json(withRange(world, address), 201);
});
