import { firstValueFrom } from 'rxjs';
import { settings } from '../../settings/settings';
import { testPhone } from '../../testing/test-phone';
import { HttpFailure } from '../shell/core/http-failure';
import type { HttpService } from '../shell/core/http.service';
import type { Market } from './market.model';
import { MarketService } from './market.service';

const favorite = { market: { id: 1, company_name: 'A' }, document: '100', city_code: '2' };

function serviceFor() {
  const http = { ask: vi.fn().mockResolvedValue(favorite), post: vi.fn().mockResolvedValue(favorite) };
  const { storage } = testPhone();
  /** The service of one launch after the other, on the same phone. */
  const launch = () => new MarketService(http as Partial<HttpService> as HttpService, storage);
  return { http, service: launch(), launch, storage };
}

it('tells receivers of a new store while the former one is still the current', () => {
  const { service } = serviceFor();
  const former: (Market | null)[] = [];
  service.marketChanged.subscribe(() => former.push(service.currentMarket));
  const [first, second] = [1, 2].map((id) => ({ id, company_name: `Store ${id}` }));
  service.setMarket(first);
  service.setMarket(second);
  expect(former).toEqual([null, null, first]);
  expect(service.currentMarket).toBe(second);
});

it.each([
  { document: '100.200.301-69', sent: '10020030169' },
  { document: '90.100.201/0001-53', sent: '90100201000153' },
  { document: '', sent: '00000000000' },
  { document: null, sent: '00000000000' },
])(
  'asks for the favourite store of "$document" without the customer\'s token',
  async ({ document, sent }) => {
    const { http, service } = serviceFor();
    const headers = { 'Api-Key': settings.marketFavoriteKey, 'Content-Type': 'application/json' };
    await service.getFavoriteMarket(document);
    expect(http.ask).toHaveBeenLastCalledWith(expect.any(String), { document: sent }, headers);
    await service.updateFavoriteMarket({ document, market_id: 101 });
    const body = { document: sent, market_id: 101 };
    expect(http.post).toHaveBeenLastCalledWith(expect.any(String), body, headers);
  },
);

it.each([
  ['unknown', () => Promise.reject(new HttpFailure(404))],
  ['named as null', () => Promise.resolve({ ...favorite, market: null })],
])("gives a customer whose store is %s everybody's, under his own document", async (_case, answer) => {
  const { http, service } = serviceFor();
  http.ask.mockImplementationOnce(answer);
  expect(await service.getFavoriteMarket('200')).toEqual({ ...favorite, document: '200' });
  expect(http.ask.mock.lastCall?.[1]).toEqual({ document: '00000000000' });
});

it("begins a launch with what the last one knew, unless that is another person's or broken", async () => {
  const { service, launch, storage } = serviceFor();
  const kinds = {
    loading: false,
    cityCode: '2',
    market: [{ category_id: 'a', name: 'A', image: '', market: null }],
  };
  service.setFavoriteMarket(favorite);
  service.keepCategories(kinds);
  const recalled = async (document: string) => {
    const next = launch();
    await next.recall(document);
    return [await firstValueFrom(next.favoriteMarket$), await firstValueFrom(next.marketCategories$)];
  };
  expect(await recalled('1-00')).toEqual([favorite, kinds]);
  expect(await recalled('200')).toEqual([null, null]);

  await storage.set('marketCategories', { cityCode: '2' });
  expect(await recalled('100')).toEqual([favorite, null]);
  await storage.set('favoriteMarket', { ...favorite, market: null });
  expect(await recalled('100')).toEqual([null, null]);
});
