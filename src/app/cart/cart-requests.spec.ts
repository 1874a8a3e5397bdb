/*
 * Drives the cart service against the test shop's servers, checking what an order sends and how
 * answers for orders, service fees and delivery fees are read. A missing amount means 0 for the
 * service fee but null for delivery, where null stands for a place that isn't served.
 */
import { shopping } from '../../testing/test-shop';
import type { CheckoutRequest } from './checkout-request.model';

const checkouts = '/commerce/cart/*';
const common = { payments: [], occurence_action: null, platform: 1, is_nf_requested: false } as const;
/**
 * The cart's id goes into the path and not into the body, and `deliveryType` is sent as
 * `delivery_type`.
 */
const pickUp: CheckoutRequest = { ...common, cart: 7, deliveryType: 'pickup', delivery_option: -1 };
const hours = { no_delivery_preference: false, delivery_starts_at: '08:00', delivery_ends_at: '10:00' };

// A window counts only with both ends. With one missing, `no_delivery_preference` is left out as
// well. A delivery offer forces `is_nf_requested` to true, although the request says false.
it.each([
  ['half a window', { ...hours, delivery_ends_at: null }, {}],
  ['a window and an address', { ...hours, addressId: 11 }, { ...hours, shipping_address: 11 }],
  [
    'a delivery offer',
    { delivery_data: { quote: 'q' } },
    { delivery_data: { quote: 'q' }, is_nf_requested: true },
  ],
])('posts an order with %s', async (_name, asked, posted) => {
  const { cartService, servers } = await shopping();
  servers.answerNext({ path: checkouts, status: 201, body: 5001 });
  expect(await cartService.checkout({ ...pickUp, ...asked })).toBe(5001);
  const [{ path, body }] = servers.receivedAt('POST', checkouts);
  expect(path).toBe('/commerce/cart/7/checkout/');
  expect(body).toEqual({ ...common, delivery_type: 'pickup', delivery_option: -1, ...posted });
});

it.each(['{"value":null}', 'null', '{}', ''])(
  'takes the answer "%s" for no service fee, and for a place outside the area',
  async (body) => {
    const { cartService, servers } = await shopping();
    // The pattern fits both the service fee's and the delivery fee's address, hence two answers.
    servers.answerNext({ path: '/*/markets/101/*tax*', status: 200, body, times: 2 });
    expect(await cartService.getCartServiceTaxes(101, 10, 0)).toEqual({ value: 0 });
    const cart = { total_weight: 1, items: [] };
    expect(await cartService.getDeliveryTax(101, cart, [-2.53, -44.3])).toEqual({ value: null });
  },
);

// The post itself succeeds, so the carts are marked out of date before the unreadable answer makes
// `checkout` throw. An order may exist by then, which is why the carts have to be fetched a second
// time.
it('takes no answer without an order for a success, and trusts no earlier read after it', async () => {
  const { cartService, servers, visits } = await shopping();
  await cartService.cartLoad();
  servers.answerNext({ path: checkouts, status: 200, body: '<html>' });
  await expect(cartService.checkout(pickUp)).rejects.toThrow();
  await cartService.knownCarts(visits.buyer());
  expect(servers.receivedAt('GET', '/commerce/api/cart/market/*')).toHaveLength(2);
});

// Free delivery and no delivery must stay distinct: 0 may not turn into null, nor null into 0.
it.each([
  { market: 101, coordinates: [-2.53, -44.3], value: 7.9 },
  { market: 102, coordinates: [-2.53, -44.3], value: 0 },
  { market: 101, coordinates: [-23.5, -46.6], value: null },
] as const)('delivery from $market to $coordinates costs $value', async ({ market, coordinates, value }) => {
  const { cartService } = await shopping();
  expect(await cartService.getDeliveryTax(market, { total_weight: 1, items: [] }, coordinates)).toEqual({
    value,
  });
});
