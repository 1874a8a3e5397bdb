/*
 * Lists stores and their categories, and keeps the stores that people prefer. Most routes only
 * read the world: they pick stores, narrow them with `ofKind`, and order them by distance with
 * `nearestFirst`. Two choices are stored apart from each other: the one store of the home tab is
 * kept by document in `world.favoriteStores`, behind an API key, and the list of favorites belongs
 * to the signed-in person. Banners and popups are fixed answers.
 */
import { area, needsKey, signedIn } from './area.ts';
import { cities, distance, nearest, positionOf } from './world/places.ts';
import { found } from './world/found.ts';
import { Refusal } from './world/refusal.ts';
import { categories, categoriesOfCity } from './world/store-categories.ts';
import type { Store } from './world/stores.ts';
import { plain } from './world/text.ts';

export const markets = area('/commerce');

markets.get('/api/products/city/', (c) => c.json(cities));
markets.get('/api/products/market-category/', (c) => c.json(categories));

markets.get('/api/home/v1/market/category/list/:cityCode/', (c) => {
  // A city without an entry shows no categories. Those shown keep the order of `categories`, not
  // that of the city's list.
  const shown = categoriesOfCity[c.req.param('cityCode')] ?? [];
  return c.json(categories.filter(({ category_id }) => shown.includes(category_id)));
});

markets.get('/api/products/market-detail/:id/', (c) => c.json(c.env.world.store(c.req.param('id'))));

markets.get('/api/products/market-detail-slug/:slug/', (c) =>
  c.json(found(c.env.world.stores.find(({ slug }) => slug === c.req.param('slug')))),
);

markets.get('/api/products/market/:id/schedule/', (c) => {
  const store = c.env.world.store(c.req.param('id'));
  const { delivery_starts_at, delivery_ends_at, delivery_window } = store;
  // Only stores with bookable delivery have a schedule; for the others it is refused as not found,
  // though the store itself exists.
  if (!store.is_bookable_delivery) throw new Refusal(404, 'Não encontrado.');
  return c.json({ delivery_starts_at, delivery_ends_at, delivery_window });
});

markets.get('/auth/me/schedule-preference/', signedIn, (c) => {
  const hours = c.var.person.deliveryHours[Number(c.req.query('market_id'))];
  // A person who has chosen no hours for this store gets two empty texts, so both fields are there
  // either way.
  return c.json(hours ?? { delivery_starts_at: '', delivery_ends_at: '' });
});

// Older lists of stores. They stand before "/market/:id/", which would answer to their addresses too.
markets.get('/market/', (c) => {
  const { city = '', state = '' } = c.req.query();
  // Cities are compared by their `plain` form, but the state must match exactly. A request without
  // them compares with empty texts, not with every store.
  const there = c.env.world.stores.filter(
    (store) => store.listed && plain(store.city) === plain(city) && store.state === state,
  );
  return c.json({ results: ofKind(there, c.req.query()) });
});
markets.get('/market/nearby/', (c) => {
  const stores = c.env.world.stores.filter(({ listed }) => listed);
  // The kind is filtered first, then the rest is sorted. Without `coordinates` the stores come in
  // the world's order.
  return c.json({ results: nearestFirst(ofKind(stores, c.req.query()), c.req.query('coordinates')) });
});
markets.get('/market/status-list/', (c) => c.json([]));
markets.post('/market/refresh/', (c) => c.json({ total_created: 0 }));
markets.post('/market/:id/invite/', signedIn, (c) => c.json({}));

markets.get('/market/:id/', (c) => c.json(c.env.world.store(c.req.param('id'))));

markets.get('/market/:id/has_exchange/', (c) => {
  const { has_exchange } = c.env.world.store(c.req.param('id'));
  return c.json({ has_exchange });
});

markets.get('/market/:id/tokenization_info/', (c) => {
  const { recurrence } = c.env.world.store(c.req.param('id'));
  return c.json({ recurrence_enable: recurrence });
});

markets.post('/api/home/v1/market/home/list/', async (c) => {
  const { latitude, longitude } = await c.req.json<{ latitude: number; longitude: number }>();
  // The position is put into the text form that `nearestFirst` reads. Sorting comes before the cut
  // to 20, so the nearest stores are the ones that remain.
  const stores = nearestFirst(
    c.env.world.stores.filter(({ listed }) => listed),
    `${latitude},${longitude}`,
  );
  return c.json(
    stores.slice(0, 20).map((store) => ({
      id: store.id,
      image: store.image,
      company_name: store.company_name,
      full_address: store.full_address,
      marketDistance: Number(distance(store.position, [latitude, longitude]).toFixed(2)),
      city_code: cityCodeOf(store),
    })),
  );
});

const favoriteStoreKey = needsKey('Api-Key', '00000000-0000-4000-8000-000000000003');

markets.post('/api/insights/market-default/users/', favoriteStoreKey, async (c) => {
  const { world } = c.env;
  const { document } = await c.req.json<{ document: string }>();
  // A document that has chosen no store gets store 101.
  return c.json(favoriteStore(world.store(world.favoriteStores[document] ?? 101), document));
});

markets.post('/api/insights/market-default/users/set-market/', favoriteStoreKey, async (c) => {
  const { world } = c.env;
  const { document, market_id } = await c.req.json<{ document: string; market_id: number }>();
  // All visitors send zeros, and none of them may choose a store for the others.
  if (/^0*$/.test(document)) throw new Refusal(422, 'Documento inválido.');
  // The store is looked up before anything is written, and its own `id` is kept rather than the
  // value that was sent.
  const store = world.store(market_id);
  world.favoriteStores[document] = store.id;
  return c.json(favoriteStore(store, document));
});

markets.get('/api/products/home-banner/', (c) =>
  c.json([
    { image_mobile: '/img/banner/hortifruti.svg', external_link: '/site/encarte/101' },
    { image_mobile: '/img/banner/cafe.svg', external_link: null },
    { image_mobile: '/img/banner/limpeza.svg', external_link: '/site/encarte/101' },
  ]),
);
markets.get('/api/products/home-crm/', (c) => c.json([]));

markets.get('/v2/campaigns/popup', (c) => c.json([]));
markets.get('/v2/campaigns/:id/popup', (c) => {
  const slides = [{ image: '/img/banner/atacado.svg' }, { image: '/img/banner/bebidas.svg' }];
  // Only campaign 301 has a popup; any other id gets an empty list.
  return c.json(c.req.param('id') === '301' ? [{ popup_items: slides }] : []);
});

markets.get('/auth/me/favorites/', signedIn, (c) =>
  c.json({
    results: c.var.person.favorites.map((id) => {
      const store = c.env.world.store(id);
      // A wholesale store doesn't say here whether it is open.
      const opening_status = store.is_wholesale ? null : store.opening_status;
      // The last fields stand after the spread on purpose: `opening_status` must replace the
      // store's own value. `partner` is the reverse of `not_list_market`.
      return { ...store, partner: !store.not_list_market, opening_status };
    }),
  }),
);
markets.post('/auth/me/favorites/', signedIn, async (c) => {
  const { market_id } = await c.req.json<{ market_id: number }>();
  c.var.person.favorites.push(market_id);
  return c.json({});
});
markets.delete('/auth/me/favorites/:id/', signedIn, (c) => {
  const { person } = c.var;
  // The list is replaced by a new one without this id. An id that is not in it changes nothing and
  // is answered with 204 as well.
  person.favorites = person.favorites.filter((id) => id !== Number(c.req.param('id')));
  return c.body(null, 204);
});

/**
 * An absent or empty category lets all stores through. `without_cashback` comes from the query as
 * text, so only "true" itself leaves out the cashback stores.
 */
function ofKind(stores: Store[], { category, without_cashback }: Record<string, string>): Store[] {
  return stores.filter(
    (store) =>
      (!category || store.category_id === category) && !(without_cashback === 'true' && store.is_cashback),
  );
}

/** `near` is "latitude,longitude"; without it the order stays. */
export function nearestFirst(stores: Store[], near?: string): Store[] {
  const position = positionOf(near);
  return position ? nearest(stores, position) : stores;
}

function cityCodeOf(store: Store): string {
  // The name must match exactly; a store in a city that is not listed gets an empty code.
  return cities.find(({ name }) => name === store.city)?.code ?? '';
}

/** The store that the home tab shows, with the pictures and the leaflet that only this tab needs. */
function favoriteStore(store: Store, document: string) {
  // The whole store is sent along with the extra fields. A wholesale store has no leaflet, so its
  // `booklet` is `null`; for store 101, if not wholesale, it is "/site/encarte/101".
  return {
    market: {
      ...store,
      location: { coordinates: store.position },
      crm_image_mobile: '/img/tile/ofertas.svg',
      encart_image_mobile: '/img/tile/encartes.svg',
      booklet: store.is_wholesale ? null : `/site/encarte/${store.id}`,
    },
    document,
    city_code: cityCodeOf(store),
  };
}
