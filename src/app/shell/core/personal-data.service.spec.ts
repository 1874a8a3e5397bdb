import { launch, testPhone } from '../../../testing/test-phone';
import type { StoredKey } from '../../device/stored-keys';

const open: StoredKey[] = ['campaignMarketSelected', 'city', 'homeCampaignEnabled'];
const personal: StoredKey[] = ['customer', 'extAdddress108', 'user'];

/** Signs Marina out, while an answer of hers is still on its way. */
async function signOut({ storage, pageStore, personalData, startAnew }: ReturnType<typeof launch>) {
  pageStore.set('segmented_campaign', '[]');
  for (const key of [...open, ...personal]) void storage.set(key, { id: 1 });
  void personalData.forget();
  void storage.set('customer', { id: 2 });
  await vi.waitFor(() => expect(startAnew).toHaveBeenCalledOnce());
  return startAnew.mock.calls[0][0];
}

const stored = () => Object.keys(localStorage).sort();

it('removes all that is personal, and nothing else', async () => {
  await signOut(testPhone());
  expect(stored()).toEqual(open.map((key) => `vendaro.${key}`));
});

it('has signed out also where the phone refuses to remove anything, and removes what came late', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const refusing = vi.spyOn(Storage.prototype, 'removeItem').mockImplementation((key) => {
    if (key.startsWith('vendaro.')) throw new Error('Locked');
  });
  const handover = await signOut(testPhone());
  expect(stored()).toContain('vendaro.user');
  expect(await launch(handover).storage.get('user')).toBeNull();

  refusing.mockRestore();
  await launch(handover).storage.get('user');
  expect(stored()).toEqual(open.map((key) => `vendaro.${key}`));
});

it('says after the new start what the customer could not hear before', async () => {
  const { personalData, startAnew } = testPhone();
  personalData.sayAnyway('heard', Promise.resolve());
  personalData.sayAnyway('failed', Promise.reject(new Error()));
  for (let packages = 0; packages < 2; packages++) {
    personalData.sayAnyway('unheard', new Promise(() => undefined));
  }
  void personalData.forget({ next: '/auth', word: 'expired' });
  void personalData.forget({ word: 'refused once more' });
  await vi.waitFor(() =>
    expect(startAnew).toHaveBeenCalledWith({ address: '/auth', words: ['expired', 'unheard'], kept: [] }),
  );
});

it.each([
  { before: { id: 1 }, now: null, starts: 1 },
  { before: { id: 1 }, now: { id: 2 }, starts: 1 },
  { before: { id: 1, name: 'Mara' }, now: { id: 1 }, starts: 0 },
  { before: null, now: { id: 1 }, starts: 0 },
])('starts anew when another tab makes $now of $before: $starts', ({ before, now, starts }) => {
  const { startAnew } = testPhone();
  const [oldValue, newValue] = [before, now].map((user) => user && JSON.stringify(user));
  dispatchEvent(new StorageEvent('storage', { key: 'vendaro.user', oldValue, newValue }));
  expect(startAnew).toHaveBeenCalledTimes(starts);
});
