/*
 * Lets a signed-in person turn one of their orders into a recurring purchase, look at it, take
 * items out and cancel it. All routes work on the one list in the demo's world, and those that
 * take a subscription id find it through the person's own subscriptions.
 */
import { area, signedIn } from './area.ts';
import { demand } from './world/demand.ts';
import { found } from './world/found.ts';
import type { Subscription } from './world/order-record.ts';
import type { Person } from './world/people.ts';
import { frequencies, subscribe, subscriptionRecord } from './world/subscriptions.ts';
import type { World } from './world/world.ts';

/** Recurring purchases. */
export const subscriptions = area('/commerce/subscriptions');

subscriptions.get('/frequencies/', signedIn, (c) =>
  c.json(frequencies.map(({ id, description }) => ({ id, description }))),
);

subscriptions.post('/create-subscription/', signedIn, async (c) => {
  const { world } = c.env;
  const body = await c.req.json<{ order_id: number | string; frequency: number | string }>();
  // Searches only this person's orders, so the order of somebody else counts as not found. Ids may
  // come as text or number, hence Number().
  const order = found(world.ordersBy(c.var.person).find(({ record }) => record.id === Number(body.order_id)));
  const frequency = frequencies.find(({ id }) => id === Number(body.frequency));
  demand(frequency, 'Frequência inválida');
  demand(world.store(order.cart.store).recurrence, 'Esta loja não tem compras recorrentes');
  // Compares the order objects themselves, so an order can be recurring once at a time. After a
  // cancellation it can be subscribed again.
  demand(!world.subscriptions.some((one) => one.order === order), 'Este pedido já é recorrente');
  subscribe(world, order, frequency.id);
  return c.json({});
});

subscriptions.get('/list-subscriptions/', signedIn, (c) => {
  const { world } = c.env;
  return c.json(subscriptionsOf(world, c.var.person).map((one) => subscriptionRecord(world, one)));
});

subscriptions.get('/subscription-detail/:id/', signedIn, (c) => {
  const { world } = c.env;
  return c.json(subscriptionRecord(world, ownSubscription(world, c.var.person, c.req.param('id'))));
});

subscriptions.post('/cancel-subscription/:id/', signedIn, (c) => {
  const { world } = c.env;
  end(world, ownSubscription(world, c.var.person, c.req.param('id')));
  return c.json({});
});

subscriptions.post('/remove-item/:id/:item/', signedIn, (c) => {
  const { world } = c.env;
  const subscription = ownSubscription(world, c.var.person, c.req.param('id'));
  const { itens } = subscriptionRecord(world, subscription);
  // The item is looked up before anything is pushed, so an unknown item id leaves the subscription
  // as it was.
  subscription.removed.push(found(itens.find(({ id }) => id === Number(c.req.param('item')))).id);
  // The list was read before the removal, so a length of 1 means that the last item has just gone.
  // A subscription without items is ended.
  if (itens.length === 1) end(world, subscription);
  return c.json({});
});

function subscriptionsOf(world: World, { user }: Person): Subscription[] {
  // A subscription has no owner of its own; it belongs to whoever owns the cart of its order.
  return world.subscriptions.filter(({ order }) => order.cart.owner === user.id);
}

function ownSubscription(world: World, person: Person, id: string): Subscription {
  return found(subscriptionsOf(world, person).find((one) => one.id === Number(id)));
}

function end(world: World, subscription: Subscription): void {
  // Puts a new array in place of the old one, so always read the list from world and do not hold
  // on to it.
  world.subscriptions = world.subscriptions.filter((other) => other !== subscription);
}
