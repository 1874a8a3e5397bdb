import type { Injector } from '@angular/core';
import type { NavController } from '@ionic/angular/nav-controller';
import type { Platform } from '@ionic/angular/platform';
import { NEVER } from 'rxjs';
import type { HttpTransportService } from '../device/http-transport.service';
import { PageStoreService } from '../device/page-store.service';
import type { PageService } from '../device/page.service';
import type { PlatformService } from '../device/platform.service';
import type { SplashScreenService } from '../device/splash-screen.service';
import type { StatusBarService } from '../device/status-bar.service';
import type { StorageService } from '../device/storage.service';
import type { HomeCustomerService } from '../home/menu/home-customer.service';
import type { CurrentLocationService } from '../location/current-location.service';
import type { City } from '../location/location.model';
import type { MarketService } from '../markets/market.service';
import type { AlertsService } from '../shell/core/alerts.service';
import type { FrameService } from './frame.service';
import { StartUpService } from './start-up.service';

const city = { name: 'São Luís' } as City;
const nothing = () => undefined;

beforeEach(() => localStorage.clear());

/** A start on a phone whose page loads anew as often as it is asked to. Answers what the customer went through. */
async function start({
  navigateRoot = vi.fn().mockResolvedValue(true),
  loadStyle = vi.fn(),
  page = { address: '/', handover: null } as Pick<PageService, 'address' | 'handover'>,
}) {
  const pageStore = new PageStoreService();
  const showToast = vi.fn<AlertsService['showToast']>();
  const changeLocation = vi.fn();
  let loads = 0;
  let reload = true;
  while (reload) {
    loads++;
    reload = false;
    const service = new StartUpService(
      { ready: () => Promise.resolve('dom') } as Platform,
      { isPhone: true } as PlatformService,
      { loadStyle },
      { disable: nothing },
      { setDefaultStyle: nothing } as StatusBarService,
      { followPages: nothing } as FrameService,
      { hideOverFirstPage: () => Promise.resolve() } as SplashScreenService,
      { remove: () => Promise.resolve() } as Partial<StorageService> as StorageService,
      { recall: () => Promise.resolve(null) } as Partial<HomeCustomerService> as HomeCustomerService,
      {
        currentLocation: null,
        getDefaultLocation: () => Promise.resolve(city),
        changeLocation,
      } as Partial<CurrentLocationService> as CurrentLocationService,
      {
        marketChanged: NEVER,
        readFavoriteAhead: nothing,
        recall: () => Promise.resolve(),
      } as Partial<MarketService> as MarketService,
      { navigateRoot } as Partial<NavController> as NavController,
      { quiet: () => Promise.resolve() } as HttpTransportService,
      {
        ...page,
        reload: () => void (reload = true),
        idle: () => Promise.resolve(),
        endHandover: nothing,
      } as PageService,
      pageStore,
      { showToast } as Partial<AlertsService> as AlertsService,
      { get: () => ({ run: nothing }) } as Partial<Injector> as Injector,
    );
    await service.run();
  }
  await vi.dynamicImportSettled();
  return { loads, navigateRoot, changeLocation, showToast, countedFailures: pageStore.get('failedStarts') };
}

it('opens the home tab and publishes the default city', async () => {
  const { loads, navigateRoot, changeLocation } = await start({});
  expect(loads).toBe(1);
  expect(navigateRoot.mock.calls).toEqual([['/tabs/menu', { replaceUrl: true }]]);
  expect(changeLocation).toHaveBeenCalledWith(city);
});

it.each([
  { handover: null, opens: '/tabs/menu', says: [] },
  { handover: { address: '/auth', words: [] }, opens: '/auth', says: [] },
  { handover: { address: '/auth', words: ['Um.', 'Dois.'] }, opens: '/auth', says: [['Um. Dois.']] },
])('goes on on a phone where the page before it has led: $handover', async ({ handover, opens, says }) => {
  const { navigateRoot, showToast } = await start({ page: { address: '/', handover } });
  expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(opens, { replaceUrl: true });
  expect(showToast.mock.calls).toEqual(says);
});

it('starts over after a failure, but gets to the home tab when it fails each time', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const failing = () => {
    throw new Error('No theme');
  };
  const once = vi.fn().mockImplementationOnce(failing);
  expect(await start({ loadStyle: once })).toMatchObject({ loads: 2, countedFailures: null });

  const always = await start({ loadStyle: vi.fn(failing) });
  expect(always.loads).toBe(4);
  expect(always.navigateRoot).toHaveBeenCalledExactlyOnceWith('/tabs/menu');
});
