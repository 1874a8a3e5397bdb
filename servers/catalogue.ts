/*
 * Answers the app's questions about products: departments, search, details, buying again, offers
 * and limits. Products come from the world store by store; where several stores sell together,
 * `productsFor` joins them and leaves each `sku` once, and `departmentsOf` counts the result into
 * a tree. The handlers keep no state of their own.
 */
import { area, signedIn } from './area.ts';
import { segmentedKey } from './campaign-keys.ts';
import { campaignLimits, storedPrice } from './world/campaigns.ts';
import { customersPrice } from './world/customers-price.ts';
import { found } from './world/found.ts';
import { newestFirst } from './world/order-record.ts';
import { Status } from './world/order-statuses.ts';
import { cities, distance } from './world/places.ts';
import { categories, departments, type Product, sections } from './world/products.ts';
import { Refusal } from './world/refusal.ts';
import { petCategory } from './world/store-categories.ts';
import { supplyingCenter } from './world/stores.ts';
import { digits, plain } from './world/text.ts';
import type { World } from './world/world.ts';

export const catalogue = area('/commerce');

catalogue.get('/api/products/departments/:id/', (c) => {
  const { world } = c.env;
  const store = world.store(c.req.param('id'));
  const products = productsFor(
    world,
    [store.id, ...store.product_markets, ...(c.req.queries('product_markets[]') ?? [])],
    c.req.queries('product_wallets[]'),
  );
  // The showcases stand before the real departments, and the cashback one appears only if at least
  // one product has cashback.
  return c.json({
    use_section_as_department: store.category_id === petCategory,
    departaments: [
      showcase('ofertas', 'Ofertas'),
      ...(products.some((product) => product.productsCampaignCashback)
        ? [showcase('cashback', 'Dinheiro de volta')]
        : []),
      ...departmentsOf(products),
    ],
  });
});

catalogue.post('/api/home-market/buy-again', signedIn, async (c) => {
  const { world } = c.env;
  const { market, client_id } = await c.req.json<{ market: number | string; client_id: string }>();
  // Only delivered orders of this customer in this store count. The newest come first, so that the
  // cut to 30 below drops the oldest.
  const bought = newestFirst(world.orders)
    .filter(({ cart }) => cart.document === client_id && cart.store === Number(market))
    .filter(({ record }) => record.status === Status.delivered)
    .flatMap((order) => order.bought.items.map(({ sku }) => sku));
  // A `Set` keeps the first place of a repeated `sku`: A, B, A becomes A, B.
  const products = [...new Set(bought)].slice(0, 30);
  const logo = '/img/department/novamente.svg';
  return c.json({
    home_layout: products.length
      ? [{ id: 99, code: 'BUY-AGAIN', logo, name: 'Compre novamente', products }]
      : [],
  });
});

catalogue.get('/api/products/product-detail/:id/', (c) =>
  c.json(c.env.world.product(Number(c.req.param('id')))),
);

catalogue.get('/api/products/products/', (c) => {
  const { world } = c.env;
  const { city, search = '' } = c.req.query();
  // The app sends the city's id, while stores name theirs in words, so the city is looked up
  // first; an unknown one is a 404.
  const { name, position } = found(cities.find(({ id }) => id === Number(city)));
  const stores = world.stores.filter((store) => store.listed && store.city === name);
  // Each store gives at most ten matches, and one without any is dropped at the end. A distance of
  // 3.42 is written as `3,4 Km`.
  const answers = stores.map((store) => ({
    ...store,
    opening_status: store.opening_status.status,
    // The app removes the last character.
    delivery_radius: '12 ',
    distance: `${distance(store.position, position).toFixed(1).replace('.', ',')} Km`,
    products: productsFor(world, [store.id, ...store.product_markets])
      .filter((product) => plain(product.name).includes(plain(search)))
      .slice(0, 10)
      .map((product) => ({ ...product, seal: product.seal_value ?? '', resized_seal: null })),
  }));
  return c.json(answers.filter(({ products }) => products.length > 0));
});

/** The app asks either whether a distribution centre serves a city, or for products of one store. */
catalogue.get('/market/:id/product/', (c) => {
  const { city, is_cashback, low_price, code, search = '', product__category } = c.req.query();
  // With a city, the store in the address and all filters are ignored. An empty list means that
  // the city is served, and the 400 that it isn't.
  if (city !== undefined) {
    const served = ['São Luís', 'Imperatriz', 'Teresina'].some((name) => plain(name) === plain(city));
    if (served) return c.json({ results: [] });
    throw new Refusal(400, { Error: 'Não existe CDs disponíveis para o endereço informado.' });
  }
  const { world } = c.env;
  // A filter that isn't sent lets everything through, and the two flags count only as the text
  // `true`. A `code` also drops products without cashback, since their code is undefined.
  const results = world.productsOf(world.store(c.req.param('id'))).filter((product) => {
    const cashback = product.productsCampaignCashback;
    return (
      (is_cashback !== 'true' || cashback) &&
      (low_price !== 'true' || product.is_low_price) &&
      (!code || cashback?.code === code) &&
      (!product__category || product.category_id === Number(product__category)) &&
      plain(product.name).includes(plain(search))
    );
  });
  return c.json({ results });
});

catalogue.get('/market/:id/product/:product/', (c) =>
  c.json(c.env.world.product(Number(c.req.param('product')))),
);

/** What a distribution centre offers once the store's own stock is used up. */
catalogue.get('/market/:id/product/:barcode/stock-from-cd/', (c) => {
  const { world } = c.env;
  const center = world.store(found(supplyingCenter(world.store(c.req.param('id')))));
  const products = world.productsOf(center);
  // Matched by barcode, because the centre has the same item under an id of its own; the answer
  // carries the centre's id and stock.
  const { id, amount_in_stock } = found(products.find(({ barcode }) => barcode === c.req.param('barcode')));
  const { company_name, delivery_estimated_time } = center;
  return c.json({ id, amount_in_stock, market: { company_name, delivery_estimated_time } });
});

catalogue.post('/feedbacks/product_suggestion', signedIn, (c) => c.json({}));

catalogue.get('/voderozoze/product/', (c) =>
  // An item without a stored price is undefined here, and so isn't sent.
  c.json(Object.fromEntries(c.env.world.items.map((item) => [item.sku, storedPrice(item)]))),
);

catalogue.post('/online-campaigns/product-limits/', signedIn, (c) => c.json(campaignLimits));

catalogue.post('/api/campaigns/on/api/v1/campaign_item/list/', segmentedKey, async (c) => {
  const { client_id } = await c.req.json<{ client_id: string }>();
  // An item without a price for this customer becomes an empty list, which `flatMap` leaves out.
  return c.json(c.env.world.items.flatMap((item) => customersPrice(item, digits(client_id)) ?? []));
});

/** What several stores sell together, each item once. A salesperson with wallets gets only what they hold. */
export function productsFor(world: World, stores: (number | string)[], wallets: string[] = []): Product[] {
  const products = stores.flatMap((id) => world.productsOf(world.store(id)));
  // An empty wallet parameter counts as none, and with no wallets left every product is allowed.
  const chosen = wallets.filter(Boolean);
  const allowed = products.filter(
    ({ productwallet }) => chosen.length === 0 || productwallet.some((wallet) => chosen.includes(wallet)),
  );
  // Of two products with one `sku` the later store's is kept, but in the place of the first. If
  // stores 108 and 301 are given in this order and both have it, the product of 301 is the answer,
  // so the order of `stores` matters.
  return [...new Map(allowed.map((product) => [product.sku, product])).values()];
}

/** A department that has no products of its own, but gathers some of all the others. */
function showcase(id: string, name: string) {
  return { id, name, logo: `/img/department/${id}.svg`, banner: null, count: null, sections: [] };
}

function departmentsOf(products: Product[]) {
  // Counts the products per id and drops the names without any. The keys are text, hence `Number`,
  // and as whole numbers they come in rising order.
  const withProducts = (
    field: 'departament_id' | 'section_id' | 'category_id',
    names: Record<number, string>,
  ) =>
    Object.entries(names)
      .map(([id, name]) => ({
        id: Number(id),
        name,
        count: products.filter((one) => one[field] === Number(id)).length,
      }))
      .filter(({ count }) => count > 0);
  const categoriesHere = withProducts('category_id', categories);
  // The ids are nested by their last digit: a category 123 would belong to section 12, and section
  // 12 to department 1. The tree is therefore built from the bottom up, categories before sections
  // before departments.
  const sectionsHere = withProducts('section_id', sections).map((section) => ({
    ...section,
    logo: `/img/department/${section.id}.svg`,
    categories: categoriesHere.filter(({ id }) => Math.floor(id / 10) === section.id),
  }));
  return withProducts('departament_id', departments).map((department) => ({
    ...department,
    logo: `/img/department/${department.id}.svg`,
    banner: null,
    sections: sectionsHere.filter(({ id }) => Math.floor(id / 10) === department.id),
  }));
}
