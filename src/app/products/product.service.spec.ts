import { settings } from '../../settings/settings';
import type { CurrentLocationService } from '../location/current-location.service';
import type { City, Location } from '../location/location.model';
import type { HttpService } from '../shell/core/http.service';
import { ProductService } from './product.service';

const city = { id: 1, name: 'São Luís', state: 'MA', code: '2111300' } as City;
const get = vi.fn().mockResolvedValue({});
const post = vi.fn().mockResolvedValue({});
const service = new ProductService(
  { get, post } as Partial<HttpService> as HttpService,
  { getCities: () => Promise.resolve([city]) } as Partial<CurrentLocationService> as CurrentLocationService,
);

it("asks for a customer's campaign prices by the app's key, naming a seller only when there is one", async () => {
  const key = expect.objectContaining({ Authorization: `Api-Key ${settings.campaingnsSegmentedToken}` });
  const body = { market_id: 777, client_id: '90100203000142', online_market: true };
  await service.getCampaignItem(777, '90100203000142');
  expect(post).toHaveBeenLastCalledWith(expect.any(String), body, key);
  await service.getCampaignItem(777, '90100203000142', '10020030592');
  expect(post).toHaveBeenLastCalledWith(expect.any(String), { ...body, seller_id: '10020030592' }, key);
});

it('searches the products of served cities only', async () => {
  await service.getProductsForMarket('café', { city: 'São Luís do Maranhão', state: 'Maranhão' } as Location);
  expect(get).toHaveBeenLastCalledWith(expect.any(String), { city: 1, search: 'café' });
  const elsewhere = service.getProductsForMarket('café', { city: 'Belém', state: 'PA' } as Location);
  await expect(elsewhere).rejects.toThrow();
});
