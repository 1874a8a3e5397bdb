import { firstValueFrom } from 'rxjs';
import { testPhone } from '../../testing/test-phone';
import { HttpFailure } from '../shell/core/http-failure';
import type { HttpService } from '../shell/core/http.service';
import { AddressService } from './address.service';
import type { Address, NewAddress } from './location.model';

const home = { id: 7 } as Address;
const work = { id: 8 } as Address;

function setUp() {
  const get = vi.fn().mockResolvedValue({ results: [home, work] });
  const post = vi.fn().mockResolvedValue({ id: 9 });
  const http: Partial<HttpService> = { get, post };
  const { storage } = testPhone();
  const service = new AddressService(http as HttpService, storage);
  return { service, get, post };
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
  const { service, get } = setUp();
  await service.get();
  await service.add({} as NewAddress);
  expect(service.addressList).toEqual([]);

  const added = { id: 9 } as Address;
  get.mockResolvedValueOnce({ results: [home, work] }).mockResolvedValue({ results: [home, work, added] });
  expect((await service.get()).results).toContainEqual(added);
});

it('tells of an address whose answer was lost once the server has it', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { service, get, post } = setUp();
  const address = { street: 'Rua das Mangueiras' } as NewAddress;
  post.mockRejectedValue(new HttpFailure(504));
  const adding = service.add(address);
  await vi.advanceTimersByTimeAsync(1000);
  expect(service.changes()).toBe(0);

  get.mockResolvedValue({ results: [home, { ...address, id: 9 }] });
  await vi.advanceTimersByTimeAsync(4000);
  expect(await adding).toMatchObject({ id: 9 });
  expect(service.changes()).toBe(1);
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
