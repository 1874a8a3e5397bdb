/*
 * Runs the product search against the test phone's fake servers, and checks both the request that
 * went out and the page that came back. The helper signs a user in, builds the service by hand and
 * gives functions to search and to read the last request. Filters are compared in their serialized
 * form, so their order counts as well.
 */
import { onlinePhone } from '../../testing/test-phone';
import type { Buyer } from '../markets/buyer';
import type { Market } from '../markets/market.model';
import type { BuyAgainDepartment, Department, DepartmentSection } from './category.model';
import { ProductAlgoliaService, type ShelfSearch } from './product-algolia.service';

/**
 * The casts leave out the other fields; for these shelves the search reads the id alone.
 */
const department = (id: number | string) => ({ id }) as Department;
const section = (id: number | string) => ({ id }) as DepartmentSection;
/**
 * The code, not the id, makes this the buy-again department, whose products are then searched by
 * `sku`.
 */
const buyAgain = (...products: string[]) => ({ id: 1, code: 'BUY-AGAIN', products }) as BuyAgainDepartment;

async function shelves(market: Partial<Market> = {}, profile: object | null = null) {
  const { http, servers, signIn } = await onlinePhone();
  // With a user signed in there is a token that could be sent, which gives the later check of the
  // missing header its meaning.
  await signIn('marina');
  const service = new ProductAlgoliaService(http);
  const shopper = { market, profile } as Pick<Buyer, 'market' | 'profile'>;
  const find = (search: ShelfSearch) => service.search(search, shopper);
  // The body carries the search as one URL-encoded text under `params`, so it is parsed back
  // before anything is compared.
  const sent = () => new URLSearchParams((servers.received.at(-1)?.body as { params: string }).params);
  return { find, servers, sent };
}

// A list of ids becomes an inner list, of which one match is enough, even when it holds a single
// id; a bare id stays a plain text. Empty wallets and an empty price table add no filter.
// "ofertas" is no real id, so it turns into `is_low_price:true` instead of a department or
// section. In the seller's case `for_sale:true` is absent.
it.each<{ search: ShelfSearch; market?: Partial<Market>; profile?: object; filters: unknown[] }>([
  {
    search: { marketIds: [301, 302], selectedDepartment: department(1), walletIds: [], priceTable: '' },
    filters: [['market_id:301', 'market_id:302'], ['departament_id:1'], 'for_sale:true'],
  },
  {
    search: { marketIds: [101], selectedDepartment: department('ofertas') },
    filters: [['market_id:101'], 'is_low_price:true', 'for_sale:true'],
  },
  {
    search: { marketIds: [101], selectedSection: section('ofertas') },
    filters: [['market_id:101'], 'is_low_price:true', 'for_sale:true'],
  },
  {
    search: { marketIds: [101], selectedDepartment: buyAgain('10001', '10019') },
    filters: [['market_id:101'], ['sku:10001', 'sku:10019'], 'for_sale:true'],
  },
  {
    search: { marketIds: [110] },
    market: { is_market_place_main: true },
    filters: [['market_place_id:110'], 'for_sale:true'],
  },
  {
    search: { marketIds: 301, walletIds: ['12', '15'], priceTable: 'MA' },
    profile: { is_seller: true, seller: {} },
    filters: ['market_id:301', ['productwallet:12', 'productwallet:15'], 'price_table:MA'],
  },
])('finds products by $filters', async ({ search, market, profile, filters }) => {
  const { find, sent } = await shelves(market, profile);
  const { hits } = await find(search);
  expect(sent().get('facetFilters')).toBe(JSON.stringify(filters));
  // The fake index has products for each of these filters, so an empty answer would mean that a
  // filter is named or nested wrongly.
  expect(hits).not.toEqual([]);
});

// Page 2 is sent as it is, since pages count from 0. The search term has an accent, a space and an
// ampersand, which must survive the encoding.
it('asks for a later page of a narrowed shelf in its order, without the token', async () => {
  const { find, servers, sent } = await shelves();
  await find({
    marketIds: 101,
    selectedCategory: { id: 111, name: '', count: 1 },
    selectedSection: section(11),
    supplierId: 3,
    brandId: 4,
    searchTerm: 'café & pão',
    page: 2,
    order: 'priceDesc',
    clickAnalytics: false,
  });
  const filters = [
    'market_id:101',
    ['category_id:111'],
    ['section_id:11'],
    'supplier_id:3',
    'brand_id:4',
    'for_sale:true',
  ];
  expect([...sent()]).toEqual([
    ['page', '2'],
    ['hitsPerPage', '30'],
    ['clickAnalytics', 'false'],
    ['facetFilters', JSON.stringify(filters)],
    ['numericFilters', '[]'],
    ['query', 'café & pão'],
  ]);
  // The order is chosen by the index named in the path, not by a parameter.
  expect(servers.received[0].path).toMatch(/_price_desc\/query$/);
  expect(servers.received[0].headers['authorization']).toBeUndefined();
});

// Page 0 and an empty search term are left out of the request altogether, and an unknown order is
// accepted. The 30 hits are the default page size.
it('gives a full first page of products that are known by their key in the index', async () => {
  const { find, sent } = await shelves();
  const { hits, queryID } = await find({ marketIds: [101], searchTerm: '', order: 'other' });
  expect([...sent().keys()]).toEqual(['hitsPerPage', 'clickAnalytics', 'facetFilters', 'numericFilters']);
  expect(hits).toHaveLength(30);
  expect(hits[0].id).toBe('101001');
  expect(queryID).toBeDefined();
});

// The empty list of products is answered before any request is made; without that, no `sku` filter
// would be sent and every product for sale would match.
it('shows nothing, not the whole store, to who has nothing to buy again', async () => {
  const { find } = await shelves();
  expect(await find({ marketIds: [101], selectedDepartment: buyAgain() })).toEqual({
    hits: [],
    nbHits: 0,
  });
});
