import { area, signedIn } from './area.ts';
import { found } from './world/found.ts';
import { documentOf } from './world/people.ts';
import { digits } from './world/text.ts';

export const carts = area('/commerce/api/cart');

carts.get('/market/:id', signedIn, (c) => {
  const { world } = c.env;
  const { user } = c.var.person;
  const document = digits(c.req.query('document') ?? documentOf(user));
  const open = world.carts.filter(
    (cart) =>
      cart.owner === user.id && cart.document === document && cart.store === Number(c.req.param('id')),
  );
  return c.json(open.map((cart) => world.cartRecord(cart)));
});

carts.get('/:id', signedIn, (c) => {
  const { world } = c.env;
  const cart = world.carts.find(
    ({ id, owner }) => id === Number(c.req.param('id')) && owner === c.var.person.user.id,
  );
  return c.json(world.cartRecord(found(cart)));
});
