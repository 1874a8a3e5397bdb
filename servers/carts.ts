/*
 * Serves the carts of the signed-in person: reading, filling, changing, splitting into packages
 * and entering coupons. A change to a cart named in the address passes `signedIn` and then
 * `ownCart`, which leaves the cart in `c.var.cart`. The handlers change it themselves or through
 * the functions under `world/`, and `cartRecord` or `cartTotals` turns the result into an answer
 * where the app needs figures.
 */
import { createMiddleware } from 'hono/factory';
import { area, signedIn } from './area.ts';
import type { Env } from './demo.ts';
import {
  addItems,
  type Addition,
  buyerOf,
  changed,
  checkCart,
  type Entry,
  lineOf,
  removeLines,
  updateLine,
} from './world/cart-changes.ts';
import { cartRecord, cartTotals } from './world/cart-record.ts';
import type { Cart, DeliveryType } from './world/carts.ts';
import { packagesOf, swapOffer } from './world/electronics.ts';
import { found } from './world/found.ts';
import type { Person } from './world/people.ts';
import { Refusal } from './world/refusal.ts';
import { commissionOf } from './world/stores.ts';
import type { World } from './world/world.ts';

export const carts = area('/commerce');

/** Stands after `signedIn`. The endpoint finds the user's cart that its address names in `c.var.cart`. */
export const ownCart = createMiddleware<Env & { Variables: { person: Person; cart: Cart } }>(
  async (c, next) => {
    const own = cartsOf(c.env.world, c.var.person);
    // A cart of somebody else isn't in `own`, so it gets the same 404 as one that doesn't exist,
    // and so does an id that is no number.
    c.set('cart', found(own.find(({ id }) => id === Number(c.req.param('cart')))));
    await next();
  },
);

carts.get('/api/cart/market/:store', signedIn, (c) => {
  const { world } = c.env;
  const { owner, document } = buyerOf(world, c.var.person, c.req.query('document'));
  const open = world.openCarts(owner, document, Number(c.req.param('store')));
  return c.json(open.map((cart) => cartRecord(world, cart)));
});

carts.get('/api/cart/:cart', signedIn, (c) => {
  const { world } = c.env;
  const asked = Number(c.req.param('cart'));
  const ordered = world.ordersBy(c.var.person).find(({ cart }) => cart.id === asked);
  // An ordered cart is answered as it was bought, not priced anew.
  if (ordered) return c.json(ordered.bought);
  const own = cartsOf(world, c.var.person);
  const split = own.filter(({ packageIds }) => Object.keys(packageIds).length > 0);
  // A package isn't found among the open carts, so it is made again from the cart it was split
  // from. Only a cart that already has package ids can hold the one asked for, which is why the
  // others are left out above.
  const packages = split.flatMap((cart) => packagesOf(world, cart));
  return c.json(cartRecord(world, found([...own, ...packages].find(({ id }) => id === asked))));
});

carts.post('/api/cart/add-items', signedIn, async (c) => {
  const { world } = c.env;
  return c.json(cartTotals(world, addItems(world, c.var.person, await c.req.json<Addition>())));
});

carts.patch('/api/cart/:cart', signedIn, ownCart, async (c) => {
  const { world } = c.env;
  return c.json(cartTotals(world, updateLine(world, c.var.person, c.var.cart, await c.req.json<Entry>())));
});

carts.delete('/api/cart/:cart', signedIn, ownCart, (c) => {
  // Removing the last line also removes the cart, so handing over all lines is enough to delete
  // it.
  removeLines(c.env.world, c.var.cart, c.var.cart.lines);
  return c.body(null, 204);
});

carts.delete('/api/cart/:cart/delete-item/:line', signedIn, ownCart, (c) =>
  c.json(withoutLine(c.env.world, c.var.cart, c.req.param('line'))),
);

carts.delete('/api/cart/delete-item/:line/', signedIn, (c) => {
  const { world } = c.env;
  const line = c.req.param('line');
  // The address names only the line, so its cart is sought among the person's own; a line of
  // someone else is a 404.
  const cart = cartsOf(world, c.var.person).find(({ lines }) => lines.some(({ id }) => id === Number(line)));
  return c.json(withoutLine(world, found(cart), line));
});

carts.delete('/market/:store/cart/additional/', signedIn, (c) => {
  const inStore = cartsOf(c.env.world, c.var.person).filter(
    ({ store }) => store === Number(c.req.param('store')),
  );
  // The additional goes from all carts the person has filled in this store, also from those for
  // other customers.
  for (const line of inStore.flatMap(({ lines }) => lines)) {
    line.additionals = line.additionals.filter((id) => id !== Number(c.req.query('id')));
  }
  return c.json({});
});

carts.patch('/api/cart/:cart/update', signedIn, ownCart, (c) => c.json(checkCart(c.env.world, c.var.cart)));

/** Each line gets the catalogue's price again, in place of the seller's own. */
carts.post('/api/cart/:cart/update-campaigns', signedIn, ownCart, (c) => {
  const { world } = c.env;
  for (const line of c.var.cart.lines) line.price = undefined;
  return c.json(cartRecord(world, changed(world, c.var.cart)));
});

carts.patch('/api/cart/:cart/replace_by', signedIn, ownCart, async (c) => {
  const { world } = c.env;
  const swap = await c.req.json<{
    origin_item_id: number;
    replace_by: number;
    delivery_type: DeliveryType;
  }>();
  const line = lineOf(c.var.cart, swap.origin_item_id);
  const offer = Number(swap.replace_by);
  // A swap keeps the item and changes who sells it: 402136 may replace 110136, as both are item
  // 136.
  if (world.itemOf(offer) !== world.itemOf(line.product)) throw new Refusal(400, 'Oferta de outro produto');
  swapOffer(world, line, offer, swap.delivery_type);
  return c.json(cartRecord(world, changed(world, c.var.cart)));
});

carts.post('/api/cart/:cart/split', signedIn, ownCart, (c) => {
  const { world } = c.env;
  const packages = packagesOf(world, c.var.cart);
  return c.json(packages.map((one) => ({ ...cartRecord(world, one), delivery_type: one.deliveryType })));
});

carts.post('/api/cart/:cart/add-cupom', signedIn, ownCart, async (c) => {
  const { world } = c.env;
  const { cart } = c.var;
  const { cupom_id: coupon } = await c.req.json<{ cupom_id: string }>();
  // The coupon is tried on a copy first, and counts only if the record of that copy carries a
  // `cupom`. The cart itself is untouched until then, so a refused code leaves an earlier coupon
  // in place.
  if (!cartRecord(world, { ...cart, coupon }).cupom) throw new Refusal(422, 'O código do cupom é inválido.');
  cart.coupon = coupon;
  return c.json({});
});

carts.post('/api/cart/:cart/remove-cupom', signedIn, ownCart, (c) => {
  c.var.cart.coupon = undefined;
  return c.json({});
});

carts.get('/v2/market/:store/cart/:cart/commission/resume/', signedIn, ownCart, (c) => {
  const { world } = c.env;
  const { cart } = c.var;
  // `total_price` is the sum before the discounts, so a coupon doesn't lower the commission.
  return c.json({ total: commissionOf(world.store(cart.store), cartRecord(world, cart).total_price) });
});

carts.get('/cart/:cart/taxes/', signedIn, (c) => c.json({}));
carts.get('/v2/market/:store/cart/resume/', signedIn, (c) => c.json({}));
carts.get('/v2/market/:store/cart/:cart/resume/', signedIn, (c) => c.json({}));

/** All open carts that somebody has filled, for himself or for others. */
function cartsOf(world: World, { user }: Person): Cart[] {
  return world.carts.filter(({ owner }) => owner === user.id);
}

function withoutLine(world: World, cart: Cart, line: string) {
  return cartTotals(world, removeLines(world, cart, [lineOf(cart, line)]));
}
