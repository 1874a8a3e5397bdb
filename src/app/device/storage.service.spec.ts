import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { PreferencesWeb } from '@capacitor/preferences/dist/esm/web';
import type { PlatformService } from './platform.service';
import { StorageService } from './storage.service';
import { preferences } from './text-stores';

// The phone's plugins have a version for browsers, which these tests use.
const phone = { isPhone: true } as PlatformService;

beforeEach(() => localStorage.clear());
afterEach(() => vi.restoreAllMocks());

it('reads what was written in the same breath, however slow the phone writes', async () => {
  const storage = new StorageService(phone);
  const write = PreferencesWeb.prototype.set;
  vi.spyOn(PreferencesWeb.prototype, 'set').mockImplementation(async function (this: PreferencesWeb, entry) {
    await new Promise((resolve) => setTimeout(resolve, entry.value === '1' ? 20 : 0));
    await write.call(this, entry);
  });

  void storage.set('city', 1);
  void storage.set('city', 2);
  const second = storage.get('city');
  void storage.remove('city');

  expect(await second).toBe(2);
  expect(await storage.get('city')).toBeNull();
});

it('takes a person whom the secure storage no longer gives back for nobody', async () => {
  const storage = new StorageService(phone);
  await storage.set('user', { token: 'abc' });
  vi.spyOn(Storage.prototype, 'getItem').mockImplementation(() => {
    throw new Error('The key was lost');
  });

  expect(await storage.get('user')).toBeNull();
});

it.each(['user', 'currentCarts', 'vudureAddress', 'extAdddress108'] as const)(
  'never keeps %s in the clear',
  async (key) => {
    const storage = new StorageService(phone);
    await storage.set(key, 7);
    expect(await storage.get(key)).toBe(7);
    expect(await preferences.keys()).not.toContain(key);
  },
);

it('keeps in memory what the phone refuses, and goes on with the next', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const storage = new StorageService(phone);
  await storage.set('city', 0);
  vi.spyOn(PreferencesWeb.prototype, 'set').mockRejectedValueOnce(new Error('Full'));

  await storage.set('city', 1);
  expect(await storage.get('city')).toBe(1);
  expect(await new StorageService(phone).get('city')).toBeNull();
  expect(warn).toHaveBeenCalledOnce();
  await storage.set('city', 2);
  expect(await storage.get('city')).toBe(2);
});

it('loses no change to another that is asked for in the same breath', async () => {
  const storage = new StorageService(phone);
  for (const id of [1, 2, 3]) void storage.update<number[]>('currentCarts', (ids) => [...(ids ?? []), id]);
  expect(await storage.get('currentCarts')).toEqual([1, 2, 3]);
});

it('forgets the person whom a former installation left in the keychain, but not at the next start', async () => {
  await SecureStorage.set('user', '{"token":"old"}', false);
  expect(await new StorageService(phone).get('user')).toBeNull();

  await new StorageService(phone).set('user', { token: 'new' });
  expect(await new StorageService(phone).get('user')).toEqual({ token: 'new' });
});
