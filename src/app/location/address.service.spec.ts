import { firstValueFrom } from 'rxjs';
import { onlinePhone, testPhone } from '../../testing/test-phone';
import type { HttpService } from '../shell/core/http.service';
import { AddressService } from './address.service';
import type { Address, NewAddress } from './location.model';

const home = { id: 7 } as Address;
const work = { id: 8 } as Address;

function setUp() {
  const get = vi.fn().mockResolvedValue({ results: [home, work] });
  const http: Partial<HttpService> = { get, post: vi.fn().mockResolvedValue({ id: 9 }) };
  const { storage, personalData } = testPhone();
  const service = new AddressService(http as HttpService, storage, personalData);
  return { service, get };
}

it('keeps the list of the newest request, whatever its answer overtakes', async () => {
  const { service, get } = setUp();
  let answerLate = (_list: object): void => undefined;
  get.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  const late = service.get();
  await service.get(101);
  expect(get.mock.lastCall?.[1]).toEqual({ market_id: 101 });
  answerLate({ results: [] });
  await late;
  expect(service.addressList).toEqual([home, work]);

  get.mockRejectedValueOnce({ status: 500 });
  await expect(service.get()).rejects.toEqual({ status: 500 });
  expect(service.addressList).toEqual([home, work]);
});

it('offers nobody the list that lacks the address just added', async () => {
  const { service } = setUp();
  await service.get();
  await service.add({} as NewAddress);
  expect(service.addressList).toEqual([]);
});

it('selects the edited address a moment after the checkout has its list', async () => {
  vi.useFakeTimers();
  const { service } = setUp();
  await service.checkoutAddressUpdate(101, '8');
  expect(await firstValueFrom(service.currentAddressList)).toEqual([home, work]);
  expect(await firstValueFrom(service.currentAddress)).toBeNull();
  vi.advanceTimersByTime(300);
  expect(await firstValueFrom(service.currentAddress)).toBe(work);
  vi.useRealTimers();
});

it('holds nothing of a person who signs out, not even what is still on its way', async () => {
  const { http, storage, personalData, servers, signIn } = await onlinePhone();
  const service = new AddressService(http, storage, personalData);
  await signIn('marina');
  await service.checkoutAddressUpdate(101, servers.world.person('marina').addresses[0].id);
  void service.get();
  await personalData.forget();
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(await firstValueFrom(service.currentAddressList)).toEqual([]);
  expect(service.SelectedAddress).toBeNull();
});
