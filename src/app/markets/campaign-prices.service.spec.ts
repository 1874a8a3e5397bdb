import { settings } from '../../settings/settings';
import { testPhone } from '../../testing/test-phone';
import type { HttpService } from '../shell/core/http.service';
import { CampaignPricesService } from './campaign-prices.service';

it.each([
  { filial_id: 106, sent: { id_filial: 106 } },
  { filial_id: null, sent: { state: 'PI', city: 'Teresina' } },
])('reads campaign prices for branch $filial_id', async ({ filial_id, sent }) => {
  const get = vi.fn().mockResolvedValue({});
  const http = { get } as Partial<HttpService> as HttpService;
  const service = new CampaignPricesService(http, testPhone().storage);
  await service.getCampaignProducts({ filial_id, state: 'PI', city: 'Teresina' });
  expect(get).toHaveBeenLastCalledWith(`${settings.apiUrl}/voderozoze/product/`, sent);
});
