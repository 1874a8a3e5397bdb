/*
 * Lets signed-in people list, open, name, pay, rate and repeat their orders. Most endpoints for a
 * single order pass through `signedIn` and then `ownOrder`, which puts the order into
 * `c.var.order`; the handlers change that object in place, so the change is in the world at once.
 * The rules about payment live in the world's modules, and what is decided here is mainly who may
 * see an order and whether its status allows the request.
 */
import { createMiddleware } from 'hono/factory';
import { area, signedIn } from './area.ts';
import type { Env } from './demo.ts';
import { buyAgain } from './world/cart-changes.ts';
import { changePayment, type PaymentChange } from './world/checkout.ts';
import { demandFields, oneOf, text } from './world/demand.ts';
import { found, NotFound } from './world/found.ts';
import { type Order, orderRecord, orderRow, saleRow } from './world/order-record.ts';
import { isFinished, Status, statusNames } from './world/order-statuses.ts';
import { shopOf } from './world/stores.ts';
import { expireOrders, moveOn, paysByPix, pixCharge, renewPix } from './world/orders.ts';
import type { Person } from './world/people.ts';
import { Refusal } from './world/refusal.ts';
import { plain } from './world/text.ts';

export const orders = area('/commerce');

/** Runs before every request: an order that has expired gives back stock and money, which any answer may show. */
export const afterMidnight = createMiddleware<Env>(async (c, next) => {
  expireOrders(c.env.world);
  await next();
});

/**
 * Stands after `signedIn`. The endpoint finds the order that its address names in `c.var.order`. It must be the user's
 * own, and of the store that the address names.
 */
export const ownOrder = createMiddleware<Env & { Variables: { person: Person; order: Order } }>(
  async (c, next) => {
    const { world } = c.env;
    // Searches only the user's own orders, so the id of somebody else's order ends like one that
    // doesn't exist.
    const order = found(
      world.ordersBy(c.var.person).find(({ record }) => record.id === Number(c.req.param('order'))),
    );
    const store = world.store(order.cart.store);
    // An address without a store is checked against the order's own store and so passes. Otherwise
    // it may name either that store or what `shopOf` gives for it.
    const named = Number(c.req.param('store') ?? store.id);
    if (named !== store.id && named !== shopOf(store)) throw new NotFound();
    c.set('order', order);
    await next();
  },
);

orders.on('GET', ['/v3/accounts/orders/', '/v3/accounts/orders'], signedIn, (c) => {
  const query = c.req.query() as Partial<Record<string, string>>;
  const matching = c.env.world.ordersBy(c.var.person).filter((order) => isAskedFor(order, query));
  // Without `page` the answer is a bare array of all matches in another row format; with it, an
  // object with `results` and `next`.
  if (!query['page']) return c.json(matching.map(saleRow));
  const page = Number(query['page']);
  const next = new URL(c.req.url);
  next.searchParams.set('page', String(page + 1));
  // Pages count from 1 and hold ten: page 4 of 34 orders takes the places 30 to 39, and as 34 > 40
  // is false, `next` is null. Exactly ten matches give no empty second page either.
  return c.json({
    results: matching.slice(page * 10 - 10, page * 10).map(orderRow),
    next: matching.length > page * 10 ? next.href : null,
  });
});

orders.get('/v3/accounts/orders/:order', signedIn, ownOrder, (c) => {
  moveOn(c.env.world, c.var.order);
  return c.json(orderRecord(c.var.order));
});

orders.get('/v2/order/:order/status-list/', signedIn, (c) => {
  const isAsked = ({ id }: { id: number }) => id === Number(c.req.param('order'));
  // The id may also be that of a sub-order, which is answered with the way of the whole order.
  const { way } = found(
    c.env.world.ordersBy(c.var.person).find(({ record, subOrders }) => [record, ...subOrders].some(isAsked)),
  );
  return c.json(way.map((status) => ({ [status]: statusNames[status] })));
});

orders.get('/market/:store/order/', signedIn, (c) => {
  // An order is a favourite when it has a title, which the PATCH below sets; an empty title takes
  // it off the list.
  const saved = c.env.world
    .ordersBy(c.var.person)
    .filter(({ record }) => record.market.id === Number(c.req.param('store')))
    .filter(({ record }) => c.req.query('favorites') !== 'true' || record.title !== '');
  return c.json({ results: saved.map(orderRow) });
});

orders.patch('/market/:store/order/:order/', signedIn, ownOrder, async (c) => {
  const body = await c.req.json<{ title: string }>();
  demandFields(body, { title: text });
  c.var.order.record.title = body.title;
  return c.json({});
});

orders.get('/market/:store/order/:order/pix-qrcode/', signedIn, ownOrder, (c) =>
  c.json(pixCharge(found(paysByPix(c.var.order) ? c.var.order : undefined))),
);

orders.post('/market/:store/order/:order/recreate-qrcode/', signedIn, ownOrder, (c) => {
  renewPix(waitingForPix(c.var.order));
  return c.json(pixCharge(c.var.order));
});

orders.post('/market/:store/order/:order/cancel-payments/', signedIn, ownOrder, (c) => {
  waitingForPix(c.var.order).pix.open = false;
  return c.json({});
});

orders.post('/market/:store/order/:order/change-payment-methods/', signedIn, ownOrder, async (c) => {
  changePayment(c.env.world, c.var.person, c.var.order, await c.req.json<PaymentChange>());
  return c.json({});
});

orders.post('/market/:store/order/:order/review/', signedIn, ownOrder, async (c) => {
  const { record } = c.var.order;
  demandFields(await c.req.json<object>(), { rating: oneOf(1, 2, 3, 4, 5), comment: text });
  if (record.status !== Status.delivered || record.reviewed)
    throw new Refusal(422, 'Este pedido não pode ser avaliado');
  record.reviewed = true;
  return c.json({});
});

orders.post('/api/cart/:cart/recreate', signedIn, async (c) => {
  const { world } = c.env;
  const { document } = await c.req.json<{ document?: string }>();
  // The address names the cart from which the order was made, not the order.
  const order = found(
    world.ordersBy(c.var.person).find(({ cart }) => cart.id === Number(c.req.param('cart'))),
  );
  buyAgain(world, c.var.person, order.cart, document);
  return c.json({});
});

/**
 * Guards the endpoints that renew or cancel a Pix, and returns the order so that they can go on
 * with it in the same expression.
 */
function waitingForPix(order: Order): Order {
  if (order.record.status !== Status.unpaid || !paysByPix(order))
    throw new Refusal(422, 'O pedido não aguarda pagamento');
  return order;
}

/** Whether a list with this query shows the order. `status=2` asks for all orders that aren't finished. */
function isAskedFor({ record }: Order, query: Partial<Record<string, string>>): boolean {
  // Dates are compared as text, which works because both sides run from year to day; month and day
  // need two digits. An order from the named day counts, since its longer text sorts after the
  // bare date.
  const { only_c2c, status, year_in, month_in, day_in, search = '' } = query;
  const names = [record.order_number, record.market.company_name, ...record.items.map(({ name }) => name)];
  return (
    record.is_c2c_order === (only_c2c === 'true') &&
    (status !== '2' || !isFinished(record.status)) &&
    (!year_in || record.ordered_at >= [year_in, month_in, day_in].join('-')) &&
    (search === '' || names.some((name) => plain(name).includes(plain(search))))
  );
}
