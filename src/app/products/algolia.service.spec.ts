import { settings } from '../../settings/settings';
import type { User } from '../account/user.model';
import type { UserService } from '../account/user.service';
import { HttpFailure } from '../shell/core/http-failure';
import type { HttpService } from '../shell/core/http.service';
import { AlgoliaService } from './algolia.service';
import type { MarketService } from '../markets/market.service';

interface Sent {
  events: { userToken: string; timestamp: number }[];
}

function serviceFor(user: Partial<User> | null, post = vi.fn().mockResolvedValue({})) {
  const get = vi.fn().mockResolvedValue({ hits: [], nbHits: 0, searches: [] });
  const userService = {
    getCurrentUser: () => Promise.resolve(user as User | null),
    getUserExternalProfileStorage: () => Promise.resolve(null),
  };
  const service = new AlgoliaService(
    { get, post } as Partial<HttpService> as HttpService,
    userService as Partial<UserService> as UserService,
    { currentMarket: null } as MarketService,
  );
  const events = () => post.mock.calls.map(([, body]) => (body as Sent).events[0]);
  return { service, events, get };
}

it.each([
  { user: null, token: '0000' },
  { user: { id: 7 }, token: '7' },
])('knows $user by the token $token', async ({ user, token }) => {
  const { service, events } = serviceFor(user);
  await service.sendEvent('click', 'eventNameProductCliked', [101007]);
  expect(events()[0].userToken).toBe(token);
});

it.each([
  { status: 422, posts: 2 },
  { status: 500, posts: 1 },
])('sends an event refused with $status $posts times in all', async ({ status, posts }) => {
  const { service, events } = serviceFor({ id: 1 }, vi.fn().mockRejectedValue(new HttpFailure(status)));
  const sending = service.sendEvent('click', 'eventNameProductCliked', [1]);
  await expect(sending).rejects.toMatchObject({ status });
  expect(events()).toHaveLength(posts);
  if (posts === 2) expect(events()[1].timestamp).toBe(new Date().setHours(0, 1, 0, 0));
});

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
  const { service, get } = serviceFor(null);
  await service.searchProducts(search);
  expect(get.mock.lastCall?.[1]).toEqual({
    page: 0,
    hitsPerPage: 30,
    clickAnalytics: true,
    facetFilters: JSON.stringify(facets),
  });
});

it('answers products in the words of the catalogue, from the index of their order', async () => {
  const { service, get } = serviceFor(null);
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
  const { service, get } = serviceFor(null);
  await service.getTopWordsSearches({ orderBy: 'searchCount', direction: 'desc' });
  await service.searchProducts({ marketId: 1 });
  const keys = get.mock.calls.map(
    ([, , headers]) => (headers as Record<string, string>)['X-Algolia-API-Key'],
  );
  expect(keys).toEqual([settings.algoliaAnalyticsToken, settings.algoliaToken]);
});
