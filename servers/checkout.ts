/*
 * Answers how a store takes payment, what installments it offers, and turns carts into orders. The
 * five cart routes differ in the way to buy they hand to `placed` and in the shape of the answer:
 * a bare id, or an object with `order_id`. `placed` reads the body, lets `buy` do the work and
 * returns the record of the order, from which the routes pick their fields.
 */
import type { Context } from 'hono';
import { area, signedIn } from './area.ts';
import type { Env } from './demo.ts';
import { buy, ownPurchase, type WayToBuy } from './world/checkout.ts';
import { demand } from './world/demand.ts';
import { installmentsOf } from './world/payments.ts';
import type { Person } from './world/people.ts';
import { partnerLink, storeSale, wholesaleLink, wholesaleSale } from './world/sales.ts';

/** How a store can be paid, and all ways in which a cart becomes an order. */
export const checkout = area('/commerce');

checkout.get('/auth/me/payment-option/', signedIn, (c) =>
  c.json({ results: c.env.world.store(c.req.query('marketId') ?? '').provider }),
);

checkout.post('/market/:store/installments/', signedIn, async (c) => {
  const { total_price, items } = await c.req.json<{ total_price?: number; items?: { sku: string }[] }>();
  // The type is tested, not the truth of the value, so a total of 0 passes; an empty list of items
  // passes too.
  demand(typeof total_price === 'number' && items, 'Informe o total e os itens');
  return c.json(installmentsOf(c.env.world.store(c.req.param('store')), total_price, items));
});

checkout.post('/cart/:cart/checkout/', signedIn, async (c) => c.json((await placed(c, ownPurchase)).id, 201));

checkout.post('/cart/:cart/checkout_link/', signedIn, async (c) => c.json((await placed(c, partnerLink)).id));

checkout.post('/cart/:cart/sale_checkout', signedIn, async (c) => {
  const { id, order_number } = await placed(c, storeSale);
  return c.json({ order_id: id, order_number_sequential: order_number });
});

checkout.post('/cart/:cart/checkout/sales-force', signedIn, async (c) =>
  c.json({ order_id: (await placed(c, wholesaleSale)).id }),
);

checkout.post('/cart/:cart/checkout_link/sales-force', signedIn, async (c) =>
  c.json({ order_id: (await placed(c, wholesaleLink)).id }),
);

/** `buy` awaits nothing, so of two requests for the same cart only the first finds it open. */
async function placed<Body>(c: Context<Env & { Variables: { person: Person } }>, way: WayToBuy<Body>) {
  // The body is awaited before `buy` is called, so the check of the cart and the purchase run in
  // one go after it.
  const body = await c.req.json<Body>();
  return buy(c.env.world, c.var.person, Number(c.req.param('cart')), way, body).record;
}
