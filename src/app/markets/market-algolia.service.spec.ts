import { ResponseCacheService } from '../device/response-cache.service';
import type { Location } from '../location/location.model';
import type { HttpService } from '../shell/core/http.service';
import { MarketAlgoliaService, type MarketSearch } from './market-algolia.service';

const here = { latLng: { lat: -2.5, lng: -44.3 } } as Location;
const city = ['city_id:12'];
const category = ['category_id_list:c1'];
const listed = ['not_list_market:false'];

it.each<{ search: MarketSearch; facets: string[][]; rest?: object }>([
  {
    search: { categoryId: 'c1', cityId: 12, page: 2, location: here },
    facets: [category, city, listed],
    rest: { page: '2', aroundLatLng: '-2.5,-44.3' },
  },
  { search: { categoryId: '', cityId: 12 }, facets: [city, listed] },
  {
    search: { categoryId: 'c1', cityId: 12, isModalDover: true, notListMarket: true },
    facets: [category, ['not_list_market:true']],
  },
  { search: { dover: true, notListMarket: true }, facets: [['is_market_place_main:false']] },
  { search: { query: 'jardim guará' }, facets: [listed], rest: { query: 'jardim guará' } },
])('asks for $facets', async ({ search, facets, rest }) => {
  const ask = vi.fn().mockResolvedValue({ hits: [{ objectID: '101', company_name: 'Centro' }], nbHits: 1 });
  const service = new MarketAlgoliaService(
    { ask } as Partial<HttpService> as HttpService,
    new ResponseCacheService(),
  );
  const { hits } = await service.search(search);
  expect(hits).toEqual([{ objectID: '101', company_name: 'Centro', id: '101' }]);

  const { params } = ask.mock.lastCall?.[1] as { params: string };
  expect(Object.fromEntries(new URLSearchParams(params))).toEqual({
    page: '0',
    hitsPerPage: '30',
    facetFilters: JSON.stringify(facets),
    ...rest,
  });
});
