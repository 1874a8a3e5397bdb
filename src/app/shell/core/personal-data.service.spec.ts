import { testPhone } from '../../../testing/test-phone';

it('has everything personal back at its first value before anybody hears of the sign-out', async () => {
  const { personalData, storage, pageStore } = testPhone();
  const addresses = personalData.kept<string[]>([]);
  const carts = personalData.keptSignal(0);
  addresses.next(['Casa']);
  carts.set(2);
  pageStore.set('segmented_campaign', '[]');
  await Promise.all([storage.set('customer', 1), storage.set('extAdddress108', 7), storage.set('city', 1)]);
  const found: unknown[] = [];
  personalData.forgotten$.subscribe(() => found.push(addresses.value, carts()));

  await personalData.forget();

  expect(found).toEqual([[], 0]);
  expect(Object.keys(localStorage)).toEqual(['vendaro.city']);
});
