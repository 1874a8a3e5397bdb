import { area, needsKey, Refusal, signedIn } from './area.ts';
import { customersPrices, storedPrices } from './world/campaigns.ts';
import { found } from './world/found.ts';
import { cities, distance } from './world/places.ts';
import { categories, departments, type Product, sections } from './world/products.ts';
import { petCategory } from './world/stores.ts';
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
  return c.json({
    use_section_as_department: store.category_id === petCategory,
    departaments: [
      { id: 'ofertas', name: 'Ofertas', logo: '/img/department/ofertas.svg', sections: [] },
      ...(products.some((product) => product.productsCampaignCashback)
        ? [{ id: 'cashback', name: 'Dinheiro de volta', logo: '/img/department/cashback.svg', sections: [] }]
        : []),
      ...departmentsOf(products),
    ],
  });
});

catalogue.post('/api/home-market/buy-again', signedIn, (c) => c.json({ home_layout: [] }));

catalogue.get('/api/products/product-detail/:id/', (c) =>
  c.json(c.env.world.product(Number(c.req.param('id')))),
);

catalogue.get('/api/products/products/', (c) => {
  const { world } = c.env;
  const { city, search = '' } = c.req.query();
  const { name, position } = found(cities.find(({ id }) => id === Number(city)));
  const stores = world.stores.filter((store) => store.listed && store.city === name);
  const answers = stores.map((store) => ({
    ...store,
    opening_status: store.opening_status.status,
    // The app cuts the last character off.
    delivery_radius: '12 ',
    distance: `${distance(store.position, position).toFixed(1).replace('.', ',')} Km`,
    products: world
      .productsOf(store)
      .filter((product) => plain(product.name).includes(plain(search)))
      .slice(0, 10)
      .map((product) => ({ ...product, seal: product.seal_value ?? '', resized_seal: null })),
  }));
  return c.json(answers.filter(({ products }) => products.length > 0));
});

/** Asks either whether a centre serves a city, or for products of one store. */
catalogue.get('/market/:id/product/', (c) => {
  const { city, is_cashback, low_price, code, search = '', product__category } = c.req.query();
  if (city !== undefined) {
    const served = ['São Luís', 'Imperatriz', 'Teresina'].some((name) => plain(name) === plain(city));
    if (served) return c.json({ results: [] });
    throw new Refusal(400, { Error: 'Não existe CDs disponíveis para o endereço informado.' });
  }
  const { world } = c.env;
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
  const center = world.store(301);
  const supplied = Number(c.req.param('id')) <= 105;
  const products = supplied ? world.productsOf(center) : [];
  const { id, amount_in_stock } = found(products.find(({ barcode }) => barcode === c.req.param('barcode')));
  const { company_name, delivery_estimated_time } = center;
  return c.json({ id, amount_in_stock, market: { company_name, delivery_estimated_time } });
});

catalogue.post('/feedbacks/product_suggestion', signedIn, (c) => c.json({}));

catalogue.get('/voderozoze/product/', (c) => c.json(storedPrices(c.env.world.items)));

catalogue.post('/online-campaigns/product-limits/', signedIn, (c) =>
  c.json({ MoneyLimit: 50, QuantityLimit: 5, max_quantity: 24 }),
);

const segmentedKey = needsKey('Authorization', `Api-Key demoSegm.${'0'.repeat(32)}`);

catalogue.post('/api/campaigns/on/api/v1/campaign_item/list/', segmentedKey, async (c) => {
  const { client_id } = await c.req.json<{ client_id: string }>();
  const { world } = c.env;
  const document = digits(client_id);
  const caio = digits(world.person('Caio').user.cpf ?? '');
  if (/^0*$/.test(document) || document === caio) return c.json([]);
  const lagoaAzul = '90100204000197';
  return c.json(customersPrices(world.items, document === lagoaAzul ? 0.05 : 0));
});

/** What several stores sell together, each item once, narrowed to a seller's wallets when he has any. */
export function productsFor(world: World, stores: (number | string)[], wallets: string[] = []): Product[] {
  const products = stores.flatMap((id) => world.productsOf(world.store(id)));
  const chosen = wallets.filter(Boolean);
  const allowed = products.filter(
    ({ productwallet }) => chosen.length === 0 || productwallet.some((wallet) => chosen.includes(wallet)),
  );
  return [...new Map(allowed.map((product) => [product.sku, product])).values()];
}

function departmentsOf(products: Product[]) {
  const of = (field: 'departament_id' | 'section_id' | 'category_id', names: Record<number, string>) =>
    Object.entries(names)
      .map(([id, name]) => ({
        id: Number(id),
        name,
        count: products.filter((one) => one[field] === Number(id)).length,
      }))
      .filter(({ count }) => count > 0);
  const categoriesHere = of('category_id', categories);
  const sectionsHere = of('section_id', sections).map((section) => ({
    ...section,
    categories: categoriesHere.filter(({ id }) => Math.floor(id / 10) === section.id),
  }));
  return of('departament_id', departments).map((department) => ({
    ...department,
    logo: logoOf(department.id),
    banner: null,
    sections: sectionsHere.filter(({ id }) => Math.floor(id / 10) === department.id),
  }));
}

/** Two departments were never given one, each in its own way. */
function logoOf(department: number): string | null {
  if (department === 6) return '';
  return department === 8 ? null : `/img/department/${department}.svg`;
}
