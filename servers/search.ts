/*
 * Imitates the hosted search on the products and stores of the world. Both ways of querying an
 * index end in `find`, which collects records, filters them by facets and words, and cuts out a
 * page. Suggestions go through `suggest` instead, but compare words with the same `hasWord`. Every
 * request needs the application's id, and each route then asks for the search key or the analytics
 * key.
 */
import { area, needsKey } from './area.ts';
import { nearestFirst } from './markets.ts';
import { cities } from './world/places.ts';
import type { Product } from './world/products.ts';
import { Refusal } from './world/refusal.ts';
import { plain } from './world/text.ts';
import type { World } from './world/world.ts';

/** The hosted search: it knows the app by two keys, never the customer. */
export const search = area('/search');

const applicationId = needsKey('X-Algolia-Application-Id', 'DEMOSEARCH', 403);
const searchKey = needsKey('X-Algolia-API-Key', 'a'.repeat(32), 403);
const analyticsKey = needsKey('X-Algolia-API-Key', 'b'.repeat(32), 403);
search.use(applicationId);

/**
 * The index in the address decides what is searched: this name gives stores, and any other goes to
 * `productRecords`, which refuses names that it does not know.
 */
const storeIndex = 'SHOWCASE_maket_api_index_PROD';
const productIndex = 'SHOWCASE_catalog_product_api_index_PROD';
/**
 * Sorts by Portuguese rules, so "Água" stands among the names with A. Comparing the strings
 * directly would put it after Z.
 */
const alphabet = new Intl.Collator('pt');

// The index is not read here, since suggestions come from all items. The answer has one result for
// each request, in the same order.
search.post('/1/indexes/*/queries', searchKey, async (c) => {
  const { requests } = await c.req.json<{ requests: { query: string; params: string }[] }>();
  return c.json({ results: requests.map((request) => ({ hits: suggest(c.env.world, request) })) });
});

// The body carries its parameters as one query string, so they are parsed like those of the GET
// route below.
search.post('/1/indexes/:index/query', searchKey, async (c) => {
  const { params } = await c.req.json<{ params: string }>();
  return c.json(find(c.env.world, c.req.param('index'), new URLSearchParams(params)));
});

search.get('/1/indexes/:index', searchKey, (c) =>
  c.json(find(c.env.world, c.req.param('index'), new URL(c.req.url).searchParams)),
);

search.get('/2/searches', analyticsKey, (c) => c.json({ searches: [] }));

search.post('/1/events', searchKey, async (c) => {
  const { events } = await c.req.json<{ events: { timestamp: number }[] }>();
  // Four days in milliseconds. One event that is older, or lies in the future, refuses the whole
  // batch.
  const age = 4 * 86_400_000;
  if (events.some(({ timestamp }) => timestamp > Date.now() || timestamp < Date.now() - age)) {
    throw new Refusal(422, { status: 422, message: 'timestamp out of range' });
  }
  return c.json({ status: 200, message: 'OK' });
});

/** All facets must hold. An inner list holds when one of its entries does. */
type FacetFilters = (string | string[])[];

/** Filters, sorts and pages like the search service. */
function find(world: World, index: string, params: URLSearchParams) {
  // Without `facetFilters` the list is empty, and `every` lets all records through. An empty query
  // does the same for words.
  const facets = JSON.parse(params.get('facetFilters') ?? '[]') as FacetFilters;
  const records = index === storeIndex ? storeRecords(world, params) : productRecords(world, index, facets);
  const words = wordsOf(params.get('query') ?? '');
  const matching = records.filter(
    (record) =>
      facets.every((facet) => hasFacet(record, facet)) && words.every((word) => hasWord(record, word)),
  );
  // Pages count from 0. With 65 matches and 30 a page, `nbPages` is 3 and page 2 holds the last 5.
  // The cut comes after filtering, so `nbHits` counts all matches.
  const page = Number(params.get('page') ?? 0);
  const hitsPerPage = Number(params.get('hitsPerPage') ?? 30);
  return {
    hits: matching.slice(page * hitsPerPage, (page + 1) * hitsPerPage),
    nbHits: matching.length,
    page,
    nbPages: Math.ceil(matching.length / hitsPerPage),
    hitsPerPage,
    queryID: params.get('clickAnalytics') === 'true' ? 'c'.repeat(32) : undefined,
  };
}

/**
 * Stores that are not `listed` stay out. The category and the city's id are added as fields so
 * that `hasFacet` can compare them. Filtering keeps the order that `nearestFirst` gives.
 */
function storeRecords(world: World, params: URLSearchParams): object[] {
  const stores = world.stores.filter(({ listed }) => listed);
  return nearestFirst(stores, params.get('aroundLatLng') ?? undefined).map((store) => ({
    ...store,
    category_id_list: [store.category_id],
    city_id: cities.find(({ name }) => name === store.city)?.id,
  }));
}

/**
 * Takes the facets that speak of nothing but stores, such as ["market_id:1", "market_id:2"], and
 * makes products for those two alone. A facet that mixes in another field cannot rule out a store,
 * so it waits for `find`. With no store facet, every store's products are made.
 */
function productRecords(world: World, index: string, facets: FacetFilters): object[] {
  // Products are made only for the stores that are asked for, since a crowded store has thousands.
  const ofStores = facets.filter((facet) => [facet].flat().every((one) => one.startsWith('market_id:')));
  // `flatMap` builds a new array, so the sorting below does not disturb the lists that the world
  // returns.
  const products = world.stores
    .filter(({ id }) => ofStores.every((facet) => hasFacet({ market_id: id }, facet)))
    .flatMap((store) => world.productsOf(store));
  switch (index) {
    case productIndex:
      return products;
    case `${productIndex}_name_asc`:
      return products.sort((a, b) => alphabet.compare(a.name, b.name));
    case `${productIndex}_name_desc`:
      return products.sort((a, b) => alphabet.compare(b.name, a.name));
    case `${productIndex}_price_asc`:
      return products.sort((a, b) => a.sale_price - b.sale_price);
    case `${productIndex}_price_desc`:
      return products.sort((a, b) => b.sale_price - a.sale_price);
    default:
      throw new Refusal(404, { message: `Index ${index} does not exist`, status: 404 });
  }
}

/** Facets that no field of a record has as its value. */
const hiddenFacets = new Map<string, (product: Partial<Product>) => boolean>([
  ['_low_price:low_price', (product) => !!product.is_low_price],
  ['_product_cashback.cashback:true', (product) => !!product.productsCampaignCashback],
  ['departament_id:cashback', (product) => !!product.productsCampaignCashback],
]);

/**
 * An inner list holds when one entry does, by a call for each. The hidden facets come before the
 * plain comparison, because no field holds their value as written.
 */
function hasFacet(record: object, facet: string | string[]): boolean {
  if (typeof facet !== 'string') return facet.some((one) => hasFacet(record, one));
  const hidden = hiddenFacets.get(facet);
  if (hidden) return hidden(record);
  // Splits at the first colon only, so a value may contain more: "brand:a:b" gives "brand" and
  // "a:b".
  const [name, value] = facet.split(/:(.*)/s);
  // `flat` lets a single value and a list pass through the same test. Values are compared as text,
  // so the number 3 matches "3".
  return [(record as Record<string, unknown>)[name]].flat().some((entry) => String(entry) === value);
}

/**
 * Codes must match whole, words from their beginning: "arr" finds "arroz", but "roz" does not. A
 * field that the record lacks counts as empty, so stores and products share this test.
 */
function hasWord(record: { name?: string; sku?: string; barcode?: string }, word: string): boolean {
  if (record.sku === word || record.barcode === word) return true;
  return ['name', 'brand', 'category', 'market_name', 'company_name'].some((field) => {
    const text = (record as Record<string, string | undefined>)[field] ?? '';
    return wordsOf(text).some((own) => own.startsWith(word));
  });
}

function wordsOf(text: string): string[] {
  // `match` gives null when there is no word, and callers expect a list.
  return plain(text).match(/[a-z0-9]+/g) ?? [];
}

/** Product names and brands that hold what was typed, with the typed part marked. */
function suggest(world: World, { query, params }: { query: string; params: string }) {
  const options = new URLSearchParams(params);
  const typed = wordsOf(query);
  // Marks the beginning of a word that was typed: "caf" marks the first three letters of "café".
  // It compares the plain form but cuts the word as written, so `plain` must keep the number of
  // letters.
  const mark = (word: string) => {
    const begun = typed.find((start) => plain(word).startsWith(start));
    if (!begun) return word;
    const before = options.get('highlightPreTag') ?? '';
    const after = options.get('highlightPostTag') ?? '';
    return before + word.slice(0, begun.length) + after + word.slice(begun.length);
  };
  // Lower case comes before the set, so names that differ only in capitals, and a brand shared by
  // many items, give one suggestion.
  const texts = new Set([
    ...world.items.flatMap(({ name, brand }) => [name.toLowerCase(), brand.toLowerCase()]),
    // The app shows suggestions as markup, and must not run this.
    'arroz <img src=x onerror=alert(1)>',
  ]);
  // `every` holds for an empty list, so without the check of its length an empty query would
  // suggest everything.
  return [...texts]
    .filter((name) => typed.length > 0 && typed.every((word) => hasWord({ name }, word)))
    .slice(0, Number(options.get('hitsPerPage') ?? 3))
    .map((text) => {
      // Passes each run of letters and digits to `mark`, accented ones included. Spaces and signs
      // between them stay as they are.
      const value = text.replace(/[\p{Letter}\p{Number}]+/gu, mark);
      return { query: text, _highlightResult: { query: { value } } };
    });
}
