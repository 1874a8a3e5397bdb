/*
 * Serves the customer's shipping addresses, the search for cities and the discounts near a place.
 * The addresses live in the signed-in person's own list, which the handlers change directly.
 * Adding and changing end in the same two steps: `keepOneDefault` settles which address is the
 * default, then `withRange` shapes the answer.
 */
import { area, signedIn } from './area.ts';
import { Refusal } from './world/refusal.ts';
import type { World } from './world/world.ts';
import { found } from './world/found.ts';
import { type Address, distance, municipalities } from './world/places.ts';
import { deliveryFee } from './world/stores.ts';
import { plain } from './world/text.ts';

export const addresses = area('/commerce');

addresses.get('/locations/city/', (c) => {
  const { city = '', page = '1' } = c.req.query();
  const matching = municipalities.filter(({ name }) => plain(name).includes(plain(city)));
  // Ten a page, counted from 1: page 2 gives entries 10 to 19. A page past the last gives an empty
  // list.
  return c.json({ results: matching.slice(Number(page) * 10 - 10, Number(page) * 10) });
});

addresses.get('/auth/me/shipping-address/', signedIn, (c) => {
  const store = c.req.query('market_id');
  return c.json({ results: c.var.person.addresses.map((address) => withRange(c.env.world, address, store)) });
});

addresses.post('/auth/me/shipping-address/', signedIn, async (c) => {
  const { addresses } = c.var.person;
  const address = await c.req.json<Address>();
  if (!address.street?.trim()) throw new Refusal(422, { street: 'Informe a rua do endereço.' });
  if (!address.coordinates) throw new Refusal(422, 'Não encontramos este endereço no mapa.');
  // The first id is 1001. The 1000 also gives `Math.max` a number to return when the list is
  // empty.
  address.id = Math.max(1000, ...addresses.map(({ id }) => id)) + 1;
  // The first address becomes the default even when the app did not ask for it.
  address.default ||= addresses.length === 0;
  addresses.push(address);
  keepOneDefault(addresses, address);
  return c.json(withRange(c.env.world, address), 201);
});

addresses.patch('/auth/me/shipping-address/:id/', signedIn, async (c) => {
  const { addresses } = c.var.person;
  const address = found(addresses.find(({ id }) => id === Number(c.req.param('id'))));
  // The id comes last so that one in the request's body cannot replace it.
  Object.assign(address, await c.req.json<Partial<Address>>(), { id: address.id });
  keepOneDefault(addresses, address);
  return c.json(withRange(c.env.world, address));
});

addresses.delete('/auth/me/shipping-address/:id/', signedIn, (c) => {
  const { person } = c.var;
  const address = found(person.addresses.find(({ id }) => id === Number(c.req.param('id'))));
  person.addresses = person.addresses.filter((other) => other !== address);
  return c.body(null, 204);
});

addresses.get('/v2/campaigns/check-location-discount', (c) => {
  const { lat, lng } = c.req.query();
  const near = distance([Number(lat), Number(lng)], [-2.51, -44.28]) <= 1;
  return c.json(near ? locationDiscounts : []);
});

const locationDiscounts = [
  { id: 1, location_name: 'Condomínio Guará', description: 'Frete grátis para moradores' },
  { id: 2, location_name: 'Torre das Garças', description: '5% de desconto na entrega' },
];

/** Of several default addresses only the newest stays one. */
function keepOneDefault(addresses: Address[], newest: Address): void {
  // When `newest` is not the default, the other addresses keep their flags.
  if (newest.default) for (const address of addresses) address.default = address === newest;
}

/** An address as the app gets it. When a store is named, the address tells whether it delivers there. */
export function withRange(world: World, address: Address, storeId?: string) {
  // A fee of 0 still counts as delivery; only undefined means that the store does not come here.
  // Without a store the address is allowed.
  const allowed = !storeId || deliveryFee(world.store(storeId), address.coordinates) !== undefined;
  return { ...address, within_range: { allowed, msg: allowed ? '' : 'Endereço fora da área de entrega' } };
}
