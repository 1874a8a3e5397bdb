import type { NavController } from '@ionic/angular/nav-controller';
import type { User } from '../../account/user.model';
import type { UserService } from '../../account/user.service';
import type { PushService } from '../../device/push.service';
import type { MarketService } from '../../markets/market.service';
import type { Visit } from '../../markets/visit.model';
import type { VisitService } from '../../markets/visit.service';
import type { CampaignUserService } from '../../products/campaign-user.service';
import type { ProductListItemService } from '../../products/product-list-item.service';
import type { ProductService } from '../../products/product.service';
import type { ToastService } from '../../shell/core/toast.service';
import type { HttpService } from '../../shell/core/http.service';
import { OnesignalService } from './onesignal.service';

const market = { id: 7, external_code: 70, category_id: 'atacado' };

function messages({ user = null as object | null, getBySlug = vi.fn().mockResolvedValue(market) } = {}) {
  const navigateForward = vi.fn().mockResolvedValue(true);
  const begin = vi.fn();
  const post = vi.fn<HttpService['post']>().mockRejectedValue({ status: 500 });
  const service = new OnesignalService(
    {} as PushService,
    { post } as Partial<HttpService> as HttpService,
    { navigateForward } as Partial<NavController> as NavController,
    { getCurrentUser: () => Promise.resolve(user as User | null) } as Partial<UserService> as UserService,
    { getBySlug, setCategoryMarket: vi.fn() } as Partial<MarketService> as MarketService,
    {
      prepare: (store) => Promise.resolve({ market: store } as Visit),
      begin,
    } as Partial<VisitService> as VisitService,
    { getProductDetail: () => Promise.reject({ status: 404 }) } as Partial<ProductService> as ProductService,
    {} as ProductListItemService,
    {
      setCampaignMarketSelected: () => Promise.resolve(),
    } as Partial<CampaignUserService> as CampaignUserService,
    { customToast: () => Promise.resolve() } as Partial<ToastService> as ToastService,
  );
  return { service, navigateForward, begin, post, getBySlug };
}

it.each([
  { user: null, document: '00000000000', typeUser: 'CPF' },
  { user: { cpf: '100.200.301-69', company: null }, document: '10020030169', typeUser: 'CPF' },
  {
    user: { cpf: '100.200.301-69', company: { cnpj: '90.100.201/0001-53' } },
    document: '90100201000153',
    typeUser: 'CNPJ',
  },
])('opens the loyalty prices for the document $document', async ({ user, document, typeUser }) => {
  const { service, navigateForward, begin } = messages({ user });
  await service.notificationRedirect({ type: 'CRMOff', key: 'loja' });
  expect(begin).not.toHaveBeenCalled();
  expect(navigateForward).toHaveBeenCalledWith('/cliente-vendaro/productlist-crm', {
    queryParams: { external_code: 70, document, typeUser },
  });
});

it.each([
  { what: 'of an unknown type', data: { type: 'Other', key: 'loja/1' } },
  { what: 'whose product is gone', data: { type: 'Product', key: 'loja/1' } },
  { what: 'without a store', data: { type: 'HomeMarket', key: '/1', metrics: 'https://a.example/b' } },
  { what: 'whose selection is none', data: { type: 'MarketBanner', key: 'loja/..' } },
  { what: 'without data', data: undefined },
])('opens nothing for a message $what', async ({ data }) => {
  const { service, navigateForward, begin, post } = messages();
  await service.notificationRedirect(data as Parameters<typeof service.notificationRedirect>[0]);
  expect(navigateForward).not.toHaveBeenCalled();
  expect(begin).not.toHaveBeenCalled();
  expect(post).toHaveBeenCalledTimes(data?.metrics ? 1 : 0);
});

it.each(['http://192.168.0.1/reboot', 'http://a.example/https://', 'file:///etc/hosts', '/auth/logout'])(
  'tells no statistics to %s, and opens the message all the same',
  async (metrics) => {
    const { service, navigateForward, post } = messages();
    await service.notificationRedirect({ type: 'HomeMarket', key: 'loja', metrics });
    expect(navigateForward).toHaveBeenCalledOnce();
    expect(post).not.toHaveBeenCalled();
  },
);

it('follows the message that was opened last, however slow the one before', async () => {
  let answerFirst!: (answer: object) => void;
  const getBySlug = vi.fn().mockResolvedValue(market);
  getBySlug.mockReturnValueOnce(new Promise((resolve) => (answerFirst = resolve)));
  const { service, navigateForward, begin } = messages({ getBySlug });

  const first = service.notificationRedirect({ type: 'HomeMarket', key: 'lenta' });
  await service.notificationRedirect({ type: 'HomeMarket', key: 'loja' });
  answerFirst({ ...market, id: 8 });
  await first;

  expect(navigateForward).toHaveBeenCalledExactlyOnceWith(['/tabs/market', 'market-detail', 7]);
  expect(begin).toHaveBeenCalledExactlyOnceWith({ market });
});
