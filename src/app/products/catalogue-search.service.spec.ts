import { settings } from '../../settings/settings';
import type { UserService } from '../account/user.service';
import type { MarketService } from '../markets/market.service';
import type { HttpService } from '../shell/core/http.service';
import { CatalogueSearchService } from './catalogue-search.service';

function catalogueSearch() {
  const get = vi.fn().mockResolvedValue({ hits: [], nbHits: 0, searches: [] });
  const service = new CatalogueSearchService(
    { get } as Partial<HttpService> as HttpService,
    { getUserExternalProfileStorage: () => Promise.resolve(null) } as Partial<UserService> as UserService,
    { currentMarket: null } as MarketService,
  );
  return { service, get };
}

it.each([
  {
    search: { marketId: [1, 2], category: 'ofertas' },
    facets: ['for_sale:true', ['market_id:1', 'market_id:2'], '_low_price:low_price'],
  },
  {
    search: { marketId: [1], category: 12, filter: 'cashback' },
    facets: ['for_sale:true', 'market_id:1', 'category_id:12', '_product_cashback.cashback:true'],
  },
  {
    search: { marketId: 1, category: 'ofertas', categories: [{ id: 3 }, { id: 4 }] },
    facets: ['market_id:1', '_low_price:low_price', ['category_id:3', 'category_id:4'], 'for_sale:true'],
  },
])('looks for products by $facets', async ({ search, facets }) => {
  const { service, get } = catalogueSearch();
  await service.searchProducts(search);
  expect(get.mock.lastCall?.[1]).toEqual({
    page: 0,
    hitsPerPage: 30,
    clickAnalytics: true,
    facetFilters: JSON.stringify(facets),
  });
});

it('answers products in the words of the catalogue, from the index of their order', async () => {
  const { service, get } = catalogueSearch();
  get.mockResolvedValue({
    hits: [{ objectID: '7', name: 'Queijo', bulk: true, bulk_portion: 500, measure: 0, _price: 4.5 }],
  });
  const { hits } = await service.searchProducts({ marketId: 1, order: 'priceDesc' });
  expect(get.mock.lastCall?.[0]).toMatch(/_price_desc$/);
  expect(hits).toMatchObject([
    { id: '7', brand: 'Porção de 500g', measure: '', price: 4.5, resized_image: {} },
  ]);
});

it('gives the key of the statistics to their host alone', async () => {
  const { service, get } = catalogueSearch();
  await service.getTopWordsSearches({ orderBy: 'searchCount', direction: 'desc' });
  await service.searchProducts({ marketId: 1 });
  const keys = get.mock.calls.map(
    ([, , headers]) => (headers as Record<string, string>)['X-Algolia-API-Key'],
  );
  expect(keys).toEqual([settings.algoliaAnalyticsToken, settings.algoliaToken]);
});
