import { settings } from '../../settings/settings';
import { onlinePhone } from '../../testing/test-phone';
import type { CurrentLocationService } from '../location/current-location.service';
import type { City, Location } from '../location/location.model';
import { ProductService } from './product.service';

async function marinasPhone() {
  const { http, servers, signIn } = await onlinePhone();
  await signIn('marina');
  const findServed: CurrentLocationService['findServed'] = async (find) =>
    find(await http.get<City[]>(`${settings.apiUrl}/api/products/city/`));
  return { servers, service: new ProductService(http, { findServed } as CurrentLocationService) };
}

it("asks for a customer's campaign prices by the app's key, naming a seller only when there is one", async () => {
  const { service, servers } = await marinasPhone();
  const body = { market_id: 777, client_id: '90100203000142', online_market: true };
  await service.getCampaignItem(777, '90100203000142');
  await service.getCampaignItem(777, '90100203000142', '10020030592');
  expect(servers.received.map((request) => request.body)).toEqual([
    body,
    { ...body, seller_id: '10020030592' },
  ]);
  expect(servers.received[0].headers['authorization']).toBe(`Api-Key ${settings.campaingnsSegmentedToken}`);
});

it("asks for a campaign's limits in texts", async () => {
  const { service, servers } = await marinasPhone();
  expect(await service.getCampaignUserLimit(789, 15)).toMatchObject({ QuantityLimit: 5 });
  expect(servers.received[0].body).toEqual({ barcode: '789', campaign_number: '15' });
});

it.each([
  { place: { city: 'São Luís do Maranhão', state: 'Maranhão' }, city: 'São Luís' },
  { place: { name: 'Teresina', state: 'PI' }, city: 'Teresina' },
  { place: null, city: 'São Luís' },
])('searches the stores of $city for $place', async ({ place, city }) => {
  const { service } = await marinasPhone();
  const [market] = await service.getProductsForMarket('café', place as Location | null);
  expect(market.city).toBe(city);
  expect(market.products[0].name).toMatch(/café/i);
});

it('searches the products of served cities only', async () => {
  const { service } = await marinasPhone();
  await expect(
    service.getProductsForMarket('café', { city: 'Belém', state: 'PA' } as Location),
  ).rejects.toThrow();
});

it("lays a detail over the list's record, which keeps what the detail leaves out", async () => {
  const { service, servers } = await marinasPhone();
  const [listed] = (await service.get(101, { searchTerm: 'arroz' })).results;
  servers.answerNext({ path: '*/product-detail/*', status: 200, body: { price: 1.23 } });
  expect(await service.getProductDetail(listed.id, listed)).toEqual({ ...listed, price: 1.23 });
});
