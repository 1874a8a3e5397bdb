import { settings } from '../../settings/settings';
import { onlinePhone } from '../../testing/test-phone';
import { CampaignUserService } from './campaign-user.service';

const marina = { market_id: 101, client_id: '10020030169' };
const online = { ...marina, online_market: true } as const;

async function marinasPhone() {
  const phone = await onlinePhone();
  await phone.signIn('marina');
  return { ...phone, service: new CampaignUserService(phone.campaignHttp, phone.storage) };
}

it('lists offers page by page, and their categories, each by its own key', async () => {
  const { service, servers } = await marinasPhone();
  const first = await service.getCampaignItemList(online);
  const second = await service.getCampaignItemList(online, 2);
  expect([first.data.length, second.data.length, first.total]).toEqual([20, 4, 24]);
  expect(await service.getCampaignCategory(marina)).toContainEqual({ id: 1, name: expect.any(String) });
  expect(
    servers.received.slice(1).map(({ headers }) => [headers['authorization'], headers['content-type']]),
  ).toEqual([
    [`Api-Key ${settings.crmCampaignToken}`, 'application/json; charset=utf-8'],
    [`Api-Key ${settings.campaingnsSegmentedToken}`, 'application/json'],
  ]);
});

it('leaves out an offer without a product or a price', async () => {
  const { service, servers } = await marinasPhone();
  const product = { objectID: '7', name: 'Arroz', price: 5.5 };
  const data = [
    { product },
    { product, data: {} },
    { data: { price: 4 } },
    { product, data: { price: '4.90' } },
    { product: { product_id: 8, name: 'Arroz', price: 5.5 }, data: { price: 4 } },
  ];
  servers.answerNext({ path: '*', status: 200, body: { total: 5, data } });
  expect((await service.getCampaignItemList(online)).data).toMatchObject([
    { product: { id: '7' }, data: { price: 4.9 } },
    { product: { id: 8 }, data: { price: 4 } },
  ]);
});

it('shows an offer that a till knows only by its price a kilogram', async () => {
  const { service, servers } = await marinasPhone();
  const product = { product_id: 8, name: 'Queijo', is_bulk: true, bulk_price: '49,90' };
  const body = { total: 1, data: [{ product, data: { price: 39.9 } }] };
  servers.answerNext({ path: '*', status: 200, body, times: 2 });
  const { data } = await service.getCampaignItemList({ ...marina, physical_market: true });
  expect(data).toMatchObject([{ product: { id: 8, bulk_price: 49.9 } }]);
  // In the cart it would cost the price of a portion, which nobody knows.
  expect((await service.getCampaignItemList(online)).data).toEqual([]);
});

it.each([{ status: 401 }, { status: 500 }, { status: 200 }])(
  'an answer of $status without offers is no empty page, and signs nobody out',
  async ({ status }) => {
    const { service, servers, storage } = await marinasPhone();
    servers.answerNext({ path: '*', status, body: { detail: 'Ops' } });
    await expect(service.getCampaignItemList(online)).rejects.toBeDefined();
    expect(await storage.get('user')).not.toBeNull();
  },
);

it('reads what the campaign servers know beside the offers', async () => {
  const { service } = await marinasPhone();
  const states = await service.getCityClient();
  expect(states.map(({ uf }) => uf)).toEqual(['MA', 'PI']);
  expect(states[0].cities[0].markets[0]).toMatchObject({ id: 101 });
  expect(await service.getMarketByStateList()).toEqual(states);
  expect(await service.getCampaignEnabled()).toEqual({ enabled: true });
  expect(await service.getProduct(101001)).toEqual({ description: expect.any(String) });
  expect(await service.getMarketsWithCampaign(marina.client_id)).toHaveLength(1);
  expect(await service.getCampaignClient(101, marina.client_id)).toHaveLength(5);
});
