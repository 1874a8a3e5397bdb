import { firstValueFrom } from 'rxjs';
import type { GeocoderService } from '../device/geocoder.service';
import type { MapsService } from '../device/maps.service';
import type { PlatformService } from '../device/platform.service';
import type { PositionService } from '../device/position.service';
import type { StorageService } from '../device/storage.service';
import type { HttpService } from '../shell/core/http.service';
import type { ToastService } from '../shell/core/toast.service';
import { CurrentLocationService } from './current-location.service';
import type { City } from './location.model';

const saoLuis = { id: 1, name: 'São Luís', state: 'MA', code: '2111300' } as City;
const teresina = { id: 3, name: 'Teresina', state: 'PI', code: '2211001' } as City;
const here = { lat: -2.53, lng: -44.3 };

function setUp() {
  const stored = new Map<string, unknown>();
  const storage = {
    get: async (key: string) => stored.get(key) ?? null,
    set: async (key: string, value: unknown) => void stored.set(key, value),
  };
  const getCities = vi.fn().mockResolvedValue([teresina, saoLuis]);
  const currentPosition = vi.fn().mockResolvedValue(here);
  const reverseGeocode = vi
    .fn()
    .mockResolvedValue([
      { locality: '(null)', subAdministrativeArea: 'São Luís', thoroughfare: 'Rua do Sol' },
    ]);
  const customToast = vi.fn();
  const service = new CurrentLocationService(
    { get: getCities } as Partial<HttpService> as HttpService,
    storage as Partial<StorageService> as StorageService,
    { currentPosition } as Partial<PositionService> as PositionService,
    { reverseGeocode } as Partial<GeocoderService> as GeocoderService,
    {} as MapsService,
    {} as PlatformService,
    { customToast } as Partial<ToastService> as ToastService,
  );
  return { service, stored, getCities, currentPosition, reverseGeocode, customToast };
}

it('asks for the served cities once a launch, whoever needs them first', async () => {
  const { service, stored, getCities } = setUp();
  const [city, cities] = await Promise.all([service.getDefaultLocation(true), service.getCities()]);
  expect(city).toBe(saoLuis);
  expect(cities).toEqual([saoLuis, teresina]);
  expect(stored.get('city')).toBe(1);

  await service.getDefaultLocation();
  await service.getCities();
  expect(getCities).toHaveBeenCalledTimes(1);
});

it('knows the cities of the last launch at once, and the new ones afterwards', async () => {
  const { service, stored, getCities } = setUp();
  stored.set('cities', [saoLuis]);
  expect(await service.getCities()).toEqual([saoLuis]);
  await vi.waitFor(async () => expect(await service.getCities()).toEqual([saoLuis, teresina]));
  expect(getCities).toHaveBeenCalledTimes(1);
});

it('finds a city that the server serves by now, though the phone has an older list', async () => {
  const { service, stored } = setUp();
  stored.set('cities', [teresina]);
  expect(await service.getDefaultLocation(true)).toBe(saoLuis);
});

it('believes no default city without an id, neither from the phone nor from the server', async () => {
  const { service, stored, getCities } = setUp();
  const broken = { name: 'São Luís', state: 'MA' };
  stored.set('defaultLocation', broken).set('cities', [null, broken]);
  getCities.mockResolvedValueOnce([broken]);
  expect(await service.getDefaultLocation(true)).toBeNull();
  expect(stored.has('city')).toBe(false);

  expect(await service.getDefaultLocation(true)).toBe(saoLuis);
  expect(stored.get('defaultLocation')).toBe(saoLuis);
});

it('makes the place of the phone the current and the market location', async () => {
  const { service } = setUp();
  const place = await service.getCurrentLocation(true, true);
  expect(place).toMatchObject({ city: 'São Luís', street: 'Rua do Sol', district: null, latLng: here });
  expect(await firstValueFrom(service.locationChange)).toBe(place);
  expect(await firstValueFrom(service.marketLocationChange)).toEqual({
    newLocation: place,
    oldLocation: null,
  });
});

it('keeps a city that was chosen while the phone searched its position', async () => {
  const { service, currentPosition } = setUp();
  let found = (_point: typeof here): void => undefined;
  currentPosition.mockReturnValue(new Promise((resolve) => (found = resolve)));
  const search = service.getCurrentLocation(true, true);
  service.changeMarketLocation(teresina);
  found(here);
  await search;
  expect(service.marketCurrentLocation).toBe(teresina);
});

it('a search that fails takes nothing back of what a later one has found', async () => {
  const { service, currentPosition } = setUp();
  const { promise: never, reject } = Promise.withResolvers<typeof here>();
  currentPosition.mockReturnValueOnce(never);
  const search = service.getCurrentLocation();
  const found = await service.getCurrentLocation();
  reject(new Error('too late'));
  await search;
  expect(service.currentLocation).toBe(found);
});

it('falls back to the default city without a position, and to the place before without a geocoder', async () => {
  const { service, currentPosition, reverseGeocode, customToast } = setUp();
  currentPosition.mockRejectedValueOnce({ code: 1 });
  expect(await service.getCurrentLocation(true, true)).toBeNull();
  expect(await firstValueFrom(service.locationChange)).toBe(saoLuis);
  expect(service.marketCurrentLocation).toBeNull();

  reverseGeocode.mockRejectedValueOnce(new Error('offline'));
  expect(await service.getCurrentLocation()).toBe(saoLuis);
  expect(customToast.mock.calls.map(([, text]) => text as string)).toEqual([
    'Localização não disponível no dispositivo.',
    'Erro ao buscar endereço',
  ]);
});
