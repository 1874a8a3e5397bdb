/*
 * Answers with the selections kept per store id: short records for a store's list, and one whole
 * selection together with the products it can draw on.
 */
import { area } from './area.ts';
import { productsFor } from './catalogue.ts';
import { found } from './world/found.ts';
import { Refusal } from './world/refusal.ts';
import { selectionRecord, selections, wholeSelection } from './world/selections.ts';

/** The selections of products that stores advertise. */
export const campaigns = area('/commerce');

campaigns.get('/api/products/market/:id/campaigns/selections/', (c) => {
  const { id } = c.env.world.store(c.req.param('id'));
  return c.json((selections[id] ?? []).map(selectionRecord));
});

campaigns.get('/api/products/market/:store/campaigns/selections/:id/', (c) => {
  const { world } = c.env;
  const store = world.store(c.req.param('store'));
  const selection = found(selections[store.id]?.find(({ id }) => id === Number(c.req.param('id'))));
  // A store with external sale answers only when a delivery city is named. This stands after the
  // lookup, so an unknown selection is a 404 even without a city.
  if (store.is_external_sale && !c.req.query('city')) throw new Refusal(400, 'Informe a cidade de entrega.');
  return c.json(wholeSelection(selection, productsFor(world, [store.id, ...store.product_markets])));
});
