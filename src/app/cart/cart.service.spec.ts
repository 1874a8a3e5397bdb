import { Subject } from 'rxjs';
import type { UserService } from '../account/user.service';
import type { StorageService } from '../device/storage.service';
import type { MarketService } from '../markets/market.service';
import type { HttpService } from '../shell/core/http.service';
import type { PersonalDataService } from '../shell/core/personal-data.service';
import type { Cart } from './cart.model';
import { CartService } from './cart.service';

const cartOf = (id: number, market_id: number) => ({ id, market_id }) as Cart;

/** A phone with these carts in its store, a server that answers with `answer`, and somebody who buys. */
function phone({ stored = [] as Cart[], answer = [] as Cart[] | Cart, person = {}, single = false }) {
  const store = new Map<string, unknown>([['currentCarts', stored]]);
  const forgotten$ = new Subject<void>();
  const get = vi.fn().mockResolvedValue(answer);
  const storage = {
    get: (key: string) => Promise.resolve(store.get(key) ?? null),
    set: (key: string, value: unknown) => Promise.resolve(void store.set(key, value)),
  };
  const user = {
    getUserExternalProfileStorage: () => Promise.resolve(null),
    getCustomerStorage: () => Promise.resolve(null),
    getCurrentUser: () => Promise.resolve(null),
    ...person,
  };
  const carts = new CartService(
    { get } as Partial<HttpService> as HttpService,
    storage as Partial<StorageService> as StorageService,
    user as Partial<UserService> as UserService,
    {
      getStorageVendaAvulsa: () => Promise.resolve(single || null),
    } as Partial<MarketService> as MarketService,
    { forgotten$ } as Partial<PersonalDataService> as PersonalDataService,
  );
  return { carts, get, forgotten$, copy: () => store.get('currentCarts') as Cart[] };
}

it('reads a known store from the phone, and asks the server when forced', async () => {
  const { carts, get, copy } = phone({ stored: [cartOf(1, 101)], answer: [cartOf(2, 102)] });
  expect(await carts.get(101)).toEqual([cartOf(1, 101)]);
  expect(await carts.get('')).toEqual([]);
  expect(get).not.toHaveBeenCalled();

  expect(await carts.get(102, null, true)).toEqual([cartOf(2, 102)]);
  await vi.waitFor(() => expect(copy()).toEqual([cartOf(1, 101), cartOf(2, 102)]));
});

it('keeps nothing of a customer who left while the carts were on their way', async () => {
  const { carts, get, forgotten$, copy } = phone({});
  get.mockImplementation(() => Promise.resolve(forgotten$.next()).then(() => [cartOf(3, 101)]));
  await carts.get(101, null, true);
  await Promise.resolve();
  expect(copy()).toEqual([]);
});

const seller = { is_seller: true, seller: { document: '222' } };
const company = { external_sale_profile: { is_customer: true, document: '333' } };
it.each([
  { who: 'the given document', person: {}, document: '111' },
  { who: 'a company that buys for itself', person: { getCurrentUser: async () => company }, document: '333' },
  {
    who: "a salesperson's customer",
    person: {
      getUserExternalProfileStorage: async () => seller,
      getCustomerStorage: async () => ({ document: '444' }),
    },
    document: '444',
  },
  {
    who: 'a salesperson who sells without a customer',
    person: { getUserExternalProfileStorage: async () => seller },
    single: true,
    sellerFlow: false,
    document: '222',
  },
])('reads the carts of $who', async ({ person, single, sellerFlow = true, document }) => {
  const { carts, get } = phone({ person, single });
  await carts.get(101, null, true, sellerFlow, true, '111');
  expect(get).toHaveBeenCalledWith(expect.stringMatching(/\/api\/cart\/market\/101$/), {
    document,
    only_main: 'true',
  });
});
