import type { Servers } from '../servers/start-servers.ts';

type Row = Record<string, unknown>;

/**
 * Ways in which the real servers may say what the stand-in says in its own words. The app reads them all alike. Any browser
 * test can be played in one of them: `SPEAKS='short stores' npx playwright test`.
 */
export const dialects: Record<string, (servers: Servers) => void> = {
  'null for nothing': (servers) => sayForNothing(servers, () => null),

  'an empty record for nothing': (servers) => sayForNothing(servers, () => ({})),

  'no text for nothing': (servers) => sayForNothing(servers, () => new Response('')),

  'a 404 for nothing': (servers) =>
    sayForNothing(servers, () => Response.json({ detail: 'Não encontrado.' }, { status: 404 })),

  /** A store is told in full only by its own record. */
  'short stores'(servers) {
    servers.retell('POST', '/search/1/indexes/SHOWCASE_maket*/query', (page: { hits: Row[] }) => ({
      ...page,
      hits: page.hits.map((store) => pick(store, listed)),
    }));
    servers.retell('GET', '/commerce/auth/me/favorites/', ({ results }: { results: Row[] }) => ({
      results: results.map((store) => pick(store, amongFavourites)),
    }));
    servers.retell('GET', '/commerce/market/nearby/', ({ results }: { results: Row[] }) => ({
      results: results.map((store) => pick(store, onMap)),
    }));
    servers.retell('POST', '*/market-default/users/*', (favorite: { market: Row }) => ({
      ...favorite,
      market: pick(favorite.market, favourite),
    }));
    servers.retell('GET', '/commerce/api/products/products/', (stores: Row[]) =>
      stores.map((store) => pick(store, withProducts)),
    );
  },

  /** The sales system lists the stores in which a salesperson sells beside, or in place of, his distribution centres. */
  'stores among the centres'(servers) {
    servers.retell('GET', '/commerce/api/accounts/external-profile/', (profile: { seller: Row | null }) => {
      const { seller } = profile;
      if (!seller) return profile;
      const stores = servers.world.stores.filter(({ id }) => [101, 109].includes(id));
      const market_list = [seller['market_list'], stores.map((store) => pick(store, inSalesList))].flat();
      return { ...profile, seller: { ...seller, market_list } };
    });
  },

  /** The rows of a list hold what their cards show, an order itself all the rest. Of all sales, only partners' are listed. */
  'short orders'(servers) {
    const { world } = servers;
    const isListed = ({ id, is_c2c_order }: Row) => {
      const seller = world.people.find((person) =>
        world.ordersBy(person).some(({ record }) => record.id === id),
      );
      return !is_c2c_order || !!seller?.user.c2c_seller;
    };
    servers.retell('GET', '/commerce/v3/accounts/orders/', (page: { results: Row[] } | Row[]) =>
      Array.isArray(page) ? page : { ...page, results: page.results.filter(isListed).map(shortOrder) },
    );
  },

  /** Orders and charges stand in statuses of which only the servers know what they mean. */
  'statuses of their own'(servers) {
    const unpaid = (order: Row) => {
      if (order['status'] !== 22) return order;
      const entry = { status: 40, status_display: 'Pix gerado', created_at: order['ordered_at'] };
      return { ...order, status: 40, history: [...(order['history'] as Row[]), entry] };
    };
    servers.retell('GET', '/commerce/v3/accounts/orders/*', (answer: Row) =>
      'id' in answer ? unpaid(answer) : answer,
    );
    const others: Partial<Record<number, number>> = { 3: 5, 9: 3 };
    servers.retell('GET', '*/pix-qrcode/', (charge: { status: number }) => ({
      ...charge,
      status: others[charge.status] ?? charge.status,
    }));
  },

  /** "1.250,00" and "05/03/2027 14:30", where the stand-in writes numbers and ISO dates. */
  'Brazilian amounts and dates'(servers) {
    for (const path of [
      '/commerce/*orders/*',
      '/commerce/*cart*',
      '/commerce/*me/c2c/*',
      '/commerce/*boleto/*',
    ]) {
      servers.retell('GET', path, inBrazilian);
    }
    servers.retell('GET', '/commerce/subscriptions/*', inBrazilian);
    servers.retell('GET', '/commerce/invoices/', inBrazilian);
    servers.retell('GET', '/cashback/qrs/*', inBrazilian);
    servers.retell('POST', '/commerce/api/campaigns/*', inBrazilian);
    servers.retell('GET', '/commerce/voderozoze/product/', inBrazilian);
  },

  /** The packages of an electronics cart have the ids of its newest split only, until one of them is sent. */
  'new package ids'(servers) {
    retellEach(servers, '*/split', (one) => {
      if (servers.receivedAt('POST', `/commerce/cart/${String(one['id'])}/checkout/`).length > 0) return one;
      const { carts, lastIds } = servers.world;
      const id = ++lastIds.cart;
      for (const cart of carts) {
        const ids = Object.entries(cart.packageIds);
        cart.packageIds = Object.fromEntries(
          ids.map(([way, known]) => [way, known === one['id'] ? id : known]),
        );
      }
      return { ...one, id };
    });
  },

  /** An electronics cart and its packages hold what their checkout shows or sends. */
  'short packages'(servers) {
    retellEach(servers, '*/split', (one) => shortCart(one, inPackage));
    for (const method of ['GET', 'PATCH']) {
      servers.retell(method, '/commerce/api/cart/*', (cart: Row) =>
        cart['market_id'] === 110 ? shortCart(cart, inElectronicsCart) : cart,
      );
    }
  },

  'null for a free delivery'({ world }) {
    world.electronicsFee = null;
  },

  'reads behind writes'(servers) {
    for (const path of [
      '*/cart/market/*',
      '*/api/cart/*',
      '*/accounts/orders/*',
      '*/pix-qrcode/',
      '*/shipping-address/*',
      '*/payment-method/*',
      '*/b2b-profile/*',
      '*/list-subscriptions/*',
      '/commerce/auth/me/bank',
    ]) {
      servers.lag(path, 1500);
    }
  },
};

/** Lets the servers speak as this run asks for, if it does. */
export function speakAsAsked(servers: Servers): void {
  const dialect = process.env['SPEAKS'];
  if (dialect) dialects[dialect](servers);
}

const listed = [
  'id',
  'objectID',
  'company_name',
  'image',
  'disabled',
  'delivery_tax_free',
  'has_delivery',
  'delivery_day',
  'has_pickup',
  'pickup_day',
  'is_cashback',
  'c2c_has_seller_commission',
  'high_flow',
  'location',
];
const amongFavourites = ['id', 'image', 'company_name', 'partner', 'opening_status'];
const inSalesList = ['id', 'slug', 'image', 'company_name'];
const onMap = [
  'id',
  'company_name',
  'full_address',
  'category_id',
  'opening_status',
  'is_cashback',
  'has_delivery',
  'has_pickup',
  'location',
];
const favourite = [
  'id',
  'image',
  'company_name',
  'online_sell',
  'crm_image_mobile',
  'encart_image_mobile',
  'booklet',
  'external_code',
  'category_id',
  'is_salesforce_flow',
  'location',
];
const withProducts = [
  'id',
  'image',
  'company_name',
  'opening_status',
  'has_delivery',
  'delivery_radius',
  'distance',
  'has_pickup',
  'is_wholesale',
  'is_cashback',
  'products',
];
const inPackage = {
  cart: ['id', 'market_id', 'delivery_type', 'items', 'total_price', 'total_additionals', 'discounts'],
  line: ['product', 'quantity', 'price', 'additionals'],
};
const inElectronicsCart = {
  cart: ['id', 'items', 'total_price', 'discounts'],
  line: ['id', 'product', 'quantity', 'price', 'total_discount', 'delivery_type'],
};
const inOrderList = [
  'id',
  'ordered_at',
  'status',
  'order_number',
  'external_code',
  'is_c2c_order',
  'c2c_customer',
  'product_images',
  'total_price_with_tax',
];

/** Of somebody's own things, and where a search finds nothing. */
function sayForNothing(servers: Servers, nothing: () => unknown): void {
  const say = (said: unknown) => (isEmpty(said) ? nothing() : said);
  for (const path of [
    '/commerce/auth/me*',
    '/commerce/api/cart/market/*',
    '/commerce/api/accounts/*',
    '/commerce/v3/accounts/*',
    '/commerce/api/products/products/',
    '/commerce/subscriptions/*',
    '/commerce/invoices/',
    '/cashback/*',
  ]) {
    servers.retell('GET', path, say);
  }
  for (const [method, path, isNothing] of questions) {
    servers.retell(method, path, (said: Row) => (isNothing(said) ? nothing() : said));
  }
  servers.retell('GET', '*/servicetax/', ({ value }: Row) => ({ value: value || null }));
}

/** About a cart, and how the stand-in says that there is none of what was asked for. */
const questions: [method: string, path: string, isNothing: (said: Row) => boolean][] = [
  ['POST', '*/deliverytax', (fee) => !('value' in fee)],
  ['POST', '*/frete-gratis/', (campaign) => JSON.stringify(campaign).includes('"id":0')],
  ['GET', '*/order_split/*', ({ orders }) => Array.isArray(orders) && orders.length < 2],
  ['GET', '*/commission/resume/', ({ total }) => total === 0],
];

/** Of a list that a server answers to a POST. A refusal stays. */
function retellEach(servers: Servers, path: string, tell: (row: Row) => Row): void {
  servers.retell('POST', path, (said: unknown) => (Array.isArray(said) ? said.map(tell) : said));
}

function isEmpty(said: unknown): boolean {
  if (Array.isArray(said)) return said.length === 0;
  return !!said && typeof said === 'object' && 'results' in said && isEmpty(said.results);
}

const amounts =
  /price|tax|amount|discount|balance|value|limit$|interest|commission|payed|cashback_used|total_(st|icms)|valor|saldo/i;

function inBrazilian(said: unknown, name?: unknown): unknown {
  if (Array.isArray(said)) return said.map((entry) => inBrazilian(entry, name));
  if (said && typeof said === 'object') {
    return Object.fromEntries(Object.entries(said).map(([name, value]) => [name, inBrazilian(value, name)]));
  }
  if (typeof said === 'number' && amounts.test(String(name))) {
    return said.toLocaleString('pt-BR', { minimumFractionDigits: 2 });
  }
  const [, year, month, day, time = ''] =
    /^(\d{4})-(\d\d)-(\d\d)(?:T(\d\d:\d\d(?::\d\d)?)(?:-03:00)?)?$/.exec(String(said)) ?? [];
  return year ? `${day}/${month}/${year} ${time}`.trim() : said;
}

function shortOrder(order: Row): Row {
  const { company_name } = order['market'] as Row;
  return { ...pick(order, inOrderList), market: { company_name } };
}

function shortCart(cart: Row, read: typeof inPackage): Row {
  const items = (cart['items'] as (Row & { product: Row })[]).map((line) => ({
    ...pick(line, read.line),
    product: pick(line.product, ['id', 'sku', 'name', 'image']),
  }));
  return pick({ ...cart, items }, read.cart);
}

function pick(record: Row, names: string[]): Row {
  return Object.fromEntries(names.filter((name) => name in record).map((name) => [name, record[name]]));
}
