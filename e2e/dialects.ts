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
      hits: page.hits.map((store) => only(store, listed)),
    }));
    servers.retell('GET', '/commerce/auth/me/favorites/', ({ results }: { results: Row[] }) => ({
      results: results.map((store) => only(store, listed)),
    }));
    servers.retell('POST', '*/market-default/users/*', (favorite: { market: Row }) => ({
      ...favorite,
      market: only(favorite.market, favourite),
    }));
    servers.retell('GET', '/commerce/api/products/products/', (stores: Row[]) =>
      stores.map((store) => only(store, withProducts)),
    );
  },

  /** The rows of a list hold what their cards show, an order itself all the rest. */
  'short orders'(servers) {
    servers.retell('GET', '/commerce/v3/accounts/orders/', (page: { results: Row[] } | Row[]) =>
      Array.isArray(page) ? page : { ...page, results: page.results.map(shortOrder) },
    );
  },

  'reads behind writes'(servers) {
    for (const path of [
      '*/cart/market/*',
      '*/api/cart/*',
      '*/accounts/orders/*',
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
}

function isEmpty(said: unknown): boolean {
  if (Array.isArray(said)) return said.length === 0;
  return !!said && typeof said === 'object' && 'results' in said && isEmpty(said.results);
}

function shortOrder(order: Row): Row {
  const { company_name } = order['market'] as Row;
  return { ...only(order, inOrderList), market: { company_name } };
}

function only(record: Row, names: string[]): Row {
  return Object.fromEntries(names.filter((name) => name in record).map((name) => [name, record[name]]));
}
