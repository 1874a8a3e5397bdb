import { settings } from '../../settings/settings';
import { onlinePhone } from '../../testing/test-phone';
import type { User } from '../account/user.model';
import type { UserService } from '../account/user.service';
import type { MarketService } from '../markets/market.service';
import type { HttpService } from '../shell/core/http.service';
import { CategoryService } from './category.service';

const wallets = { product_wallets: [{ external_id: '12' }, { external_id: '15' }] };
const seller = { external_sale_profile: { is_seller: true, ...wallets } };
const partner = { c2c_seller: true, external_sale_profile: wallets };
const customer = { external_sale_profile: wallets };
const ofWallets = 'product_wallets[]=12&product_wallets[]=15';

it.each([
  { who: 'nobody', user: null, has_product_wallet: true, query: '' },
  { who: 'a seller', user: seller, has_product_wallet: true, query: ofWallets },
  { who: 'a seller elsewhere', user: seller, has_product_wallet: false, query: '' },
  { who: 'a partner', user: partner, has_product_wallet: true, query: ofWallets },
  { who: 'a partner without wallets', user: { c2c_seller: true }, has_product_wallet: true, query: '' },
  { who: 'a customer', user: customer, has_product_wallet: true, query: '' },
])('$who reads the departments of "$query"', async ({ user, has_product_wallet, query }) => {
  const get = vi.fn().mockResolvedValue({ departaments: [] });
  const service = new CategoryService(
    { get } as Partial<HttpService> as HttpService,
    { getCurrentUser: () => Promise.resolve(user as User | null) } as Partial<UserService> as UserService,
    { currentMarket: { id: 1, company_name: '', has_product_wallet } } as MarketService,
  );
  const departments = `${settings.apiUrl}/api/products/departments/1/?`;
  await service.get(1, false, [301]);
  expect(get).toHaveBeenLastCalledWith(departments + query);
  await service.get(1, true, [301, 302]);
  const markets = 'product_markets[]=301&product_markets[]=302';
  expect(get).toHaveBeenLastCalledWith(departments + [query, markets].filter(Boolean).join('&'));
});

async function marinasShelves() {
  const { http, servers, signIn } = await onlinePhone();
  await signIn('marina');
  const service = new CategoryService(http, {} as UserService, {} as MarketService);
  return { service, servers };
}

it('leaves out shelves without a name, and gives the others their lists', async () => {
  const { service, servers } = await marinasShelves();
  const departaments = [
    { id: 1 },
    { id: 2, name: 'Bebidas' },
    { id: 3, name: 'Pet', sections: [null, { id: 31, name: 'Cães' }] },
  ];
  servers.answerNext({ path: '*', status: 200, body: { departaments } });
  expect((await service.get(101)).departaments).toMatchObject([
    { id: 2, sections: [] },
    { id: 3, sections: [{ id: 31, categories: [] }] },
  ]);
});
