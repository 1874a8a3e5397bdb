/*
 * Works out service fees, delivery fees, pickup deadlines and the split of a cart into orders.
 * Most routes look up a store and pass its data to helpers of the world; the split also needs the
 * signed-in person's cart and addresses. A delivery fee depends on a position, which comes either
 * from the request or from a saved address.
 */
import { area, signedIn } from './area.ts';
import { ownCart } from './carts.ts';
import { cartRecord } from './world/cart-record.ts';
import { deliveryBenefit } from './world/delivery-benefits.ts';
import { electronicsOffers } from './world/electronics.ts';
import { found } from './world/found.ts';
import { cents, sum } from './world/items.ts';
import { positionOf } from './world/places.ts';
import { deliveryFee, linesByOrder } from './world/stores.ts';

/** What a purchase costs beside its products, and how it gets to the buyer. */
export const fees = area('/');

fees.get('/commerce/api/markets/:store/servicetax/', (c) => {
  const { service_fee } = c.env.world.store(c.req.param('store'));
  // Without `total_additionals` only the store's own fee counts: 2.5 and "1.2" give 3.7, 2.5 alone
  // stays 2.5.
  return c.json({ value: cents(service_fee + Number(c.req.query('total_additionals') ?? 0)) });
});

/** Outside the store's area the answer has no value. */
fees.post('/polygon/api/markets/:store/deliverytax', async (c) => {
  const position = positionOf((await c.req.json<{ coordinates?: string }>()).coordinates);
  // Without a readable position `deliveryFee` is not called at all.
  return c.json({ value: position && deliveryFee(c.env.world.store(c.req.param('store')), position) });
});

fees.get('/commerce/api/products/market/:store/deadlines/', (c) => {
  // A `cd_id` in the query goes before the store in the path.
  const { information_pickup } = c.env.world.store(c.req.query('cd_id') ?? c.req.param('store'));
  return c.json({ information_pickup });
});

/** The orders into which a cart is split. The delivery is paid once, with the first of them. */
fees.get('/commerce/express/order_split/:cart', signedIn, ownCart, (c) => {
  const { world } = c.env;
  const store = world.store(c.var.cart.store);
  const { items, total_price, total_additionals } = cartRecord(world, c.var.cart);
  const address = c.var.person.addresses.find(({ id }) => id === Number(c.req.query('shipping_address_pk')));
  // An address that is not among the person's own, or for which the store has no fee, counts as 0
  // here, so the split can be shown before an address is chosen.
  const fee = (address && deliveryFee(store, address.coordinates)) ?? 0;
  const orders = linesByOrder(store, items).map((lines, index) => ({
    amount: sum(lines, (line) => line.total_price),
    delivery_tax: index === 0 ? fee : 0,
    products_count: lines.length,
    products: lines.map(({ product: { image, name }, price, quantity }) => ({
      image,
      name,
      price,
      quantity,
    })),
  }));
  const total_service_tax = cents(store.service_fee + total_additionals);
  return c.json({ orders, total_price, total_delivery_tax: fee, total_service_tax });
});

fees.post('/commerce/api/products/market-delivery/', async (c) => {
  const { world } = c.env;
  const { coordinates, items } = await c.req.json<{
    coordinates: { latitude: number; longitude: number };
    items: { sku: string }[];
  }>();
  // The products keep the order of the request, and a SKU sent twice stays twice.
  const asked = items.map(({ sku }) => found(world.items.find((item) => item.sku === sku)));
  return c.json(electronicsOffers(world, asked, [coordinates.latitude, coordinates.longitude]));
});

fees.post('/commerce/api/products/market/:store/frete-gratis/', async (c) => {
  const { order_price } = await c.req.json<{ order_price: number }>();
  return c.json(deliveryBenefit(Number(c.req.param('store')), order_price));
});
