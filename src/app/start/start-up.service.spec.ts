import { NEVER } from 'rxjs';
import { StartUpService } from './start-up.service';

/** A start on a phone whose page loads anew as often as it is asked to. Answers what the customer went through. */
async function start({ navigateRoot = vi.fn().mockResolvedValue(true), loadStyle = vi.fn() }) {
  const stored = new Map<string, string>();
  const changeLocation = vi.fn();
  let loads = 0;
  let reload = true;
  while (reload) {
    loads++;
    reload = false;
    const collaborators = {
      ionic: { ready: () => Promise.resolve('dom') },
      platform: { isPhone: true },
      theme: { loadStyle },
      backButton: { disable: vi.fn() },
      statusBar: { setDefaultStyle: vi.fn() },
      frame: { followPages: vi.fn() },
      splashScreen: { hideOverFirstPage: vi.fn() },
      storage: { remove: () => Promise.resolve() },
      userService: { getCurrentUser: () => Promise.resolve(null) },
      currentLocationService: {
        currentLocation: null,
        getDefaultLocation: () => Promise.resolve({ name: 'São Luís' }),
        changeLocation,
      },
      marketService: { marketChanged: NEVER, readFavoriteAhead: vi.fn() },
      navController: { navigateRoot },
      transport: { quiet: () => Promise.resolve() },
      page: { address: '/', reload: () => (reload = true) },
      pageStore: {
        get: (key: string) => stored.get(key) ?? null,
        set: (key: string, text: string) => stored.set(key, text),
        remove: (key: string) => stored.delete(key),
      },
      injector: { get: () => ({ run: vi.fn() }) },
    };
    const service = new StartUpService(
      ...(Object.values(collaborators) as unknown as ConstructorParameters<typeof StartUpService>),
    );
    await service.run();
  }
  await vi.dynamicImportSettled();
  return { loads, navigateRoot, changeLocation, stored };
}

it('opens the home tab and publishes the default city', async () => {
  const { loads, navigateRoot, changeLocation } = await start({});
  expect(loads).toBe(1);
  expect(navigateRoot.mock.calls).toEqual([['/tabs/menu', { replaceUrl: true }]]);
  expect(changeLocation).toHaveBeenCalledWith({ name: 'São Luís' });
});

it('starts over after a failure, but gets to the home tab when it fails each time', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const failing = () => {
    throw new Error('No theme');
  };
  const once = vi.fn().mockImplementationOnce(failing);
  expect(await start({ loadStyle: once })).toMatchObject({ loads: 2, stored: new Map() });

  const always = await start({ loadStyle: vi.fn(failing) });
  expect(always.loads).toBe(4);
  expect(always.navigateRoot).toHaveBeenCalledExactlyOnceWith('/tabs/menu');
});
