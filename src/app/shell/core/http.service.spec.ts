import type { NavController } from '@ionic/angular/nav-controller';
import type { Servers } from '../../../../servers/start-servers';
import { HttpTransportService } from '../../device/http-transport.service';
import { PageStoreService } from '../../device/page-store.service';
import { ResponseCacheService } from '../../device/response-cache.service';
import type { StatusBarService } from '../../device/status-bar.service';
import { PlatformService } from '../../device/platform.service';
import { StorageService } from '../../device/storage.service';
import type { AlertsService } from './alerts.service';
import { CampaignHttpService, HttpService } from './http.service';
import { PersonalDataService } from './personal-data.service';
import { TabBarService } from './tab-bar.service';
import type { ToastService } from './toast.service';

// Built into the tests, the servers would look for their files beside this one.
const serversFile = `${process.cwd()}/servers/start-servers.ts`;
const { startServers } = (await import(serversFile)) as typeof import('../../../../servers/start-servers');

const connectionLost = 'Houve problemas com sua conexão, tente novamente mais tarde.';
const marina = { id: 1, token: 'demo-token-1' };

describe('HttpService', () => {
  let servers: Servers;
  let storage: StorageService;
  const pageStore = new PageStoreService();
  const transport = new HttpTransportService();
  const timeouts: number[] = [];
  const showToast = vi.fn();
  const customToast = vi.fn();
  const navigateForward = vi.fn();

  function create<T extends HttpService>(
    Client: new (...needs: ConstructorParameters<typeof HttpService>) => T,
  ): T {
    return new Client(
      transport,
      storage,
      pageStore,
      new PersonalDataService(storage, pageStore, new ResponseCacheService()),
      { showToast } as Partial<AlertsService> as AlertsService,
      { customToast } as Partial<ToastService> as ToastService,
      { navigateForward } as Partial<NavController> as NavController,
      { setBackground: vi.fn() } as Partial<StatusBarService> as StatusBarService,
      new TabBarService(),
    );
  }

  beforeEach(async () => {
    vi.clearAllMocks();
    vi.spyOn(console, 'info').mockReturnValue();
    vi.spyOn(console, 'warn').mockReturnValue();
    localStorage.clear();
    storage = new StorageService(new PlatformService());
    await storage.set('user', marina);
    timeouts.length = 0;
    const send = HttpTransportService.prototype.send.bind(transport);
    vi.spyOn(transport, 'send').mockImplementation((request) => {
      timeouts.push(request.timeout);
      return send(request);
    });
    servers = await startServers({ port: 0 });
  });

  afterEach(() => servers.close());

  const address = (path: string) => `${servers.origin}/commerce${path}`;

  it('sends the token of the signed-in user, but nothing beside an own header set', async () => {
    const http = create(HttpService);
    expect(await http.get(address('/auth/me'))).toMatchObject({ first_name: 'Marina' });

    await expect(http.get(address('/auth/me'), undefined, { 'Api-Key': 'a' })).rejects.toMatchObject({
      status: 401,
    });
    expect(servers.received.map((request) => request.headers['authorization'])).toEqual([
      'token demo-token-1',
      undefined,
    ]);
  });

  it('reads again after a lost connection, with twice the patience, also in later requests', async () => {
    const http = create(HttpService);
    servers.answerNext({ path: '/commerce/auth/me', status: 0 });
    expect(await http.get(address('/auth/me'))).toMatchObject({ first_name: 'Marina' });
    expect(timeouts).toEqual([60, 120]);
    expect(showToast).not.toHaveBeenCalled();

    servers.answerNext({ path: '/commerce/auth/me', status: 0, times: 4 });
    await expect(http.get(address('/auth/me'))).rejects.toMatchObject({ status: 1 });
    expect(showToast.mock.calls).toEqual([[connectionLost]]);

    await http.get(address('/auth/me'));
    expect(timeouts).toEqual([60, 120, 120, 240, 480, 480, 480]);
  });

  it('never sends a write twice', async () => {
    servers.answerNext({ path: '/commerce/auth/me', status: 0 });
    await expect(create(HttpService).patch(address('/auth/me'))).rejects.toBeDefined();
    expect(servers.received).toHaveLength(1);
  });

  it.each([
    {
      status: 400,
      body: '{"detail":"Não"}',
      failure: { status: 400, err: '{"detail":"Não"}' },
      forgets: true,
    },
    { status: 500, body: 'Ops', failure: { status: 500, err: 'Ops' }, forgets: true },
    { status: 422, body: '{"email":"Já existe"}', failure: { email: 'Já existe' }, forgets: false },
    { status: 503, body: '<html>', failure: '<html>', forgets: false },
  ])(
    'rejects a post that is answered $status as screens read it',
    async ({ status, body, failure, forgets }) => {
      pageStore.set('segmented_campaign', '[]');
      servers.answerNext({ path: '/commerce/auth/login', status, body });
      await expect(create(HttpService).post(address('/auth/login'))).rejects.toEqual(failure);
      expect(pageStore.get('segmented_campaign')).toBe(forgets ? null : '[]');
    },
  );

  it.each([
    { status: 400, text: 'Ops! Impossível fazer login com as credenciais fornecidas.' },
    { status: 401, text: 'Ops! Impossível fazer login com as credenciais fornecidas.' },
    { status: 0, text: 'Ops! Algo deu errado, tente novamente!' },
  ])('tells a customer whose sign-in is answered $status why', async ({ status, text }) => {
    servers.answerNext({ path: '/commerce/auth/login', status });
    await expect(create(HttpService).post(address('/auth/login'), {}, undefined, true)).rejects.toBeDefined();
    expect(customToast.mock.calls).toEqual([['errorToast', text]]);
  });

  it('answers texts that are no JSON as they are, and deletions unparsed', async () => {
    const http = create(HttpService);
    servers.answerNext({ path: '*', status: 200, body: 'Olá' });
    expect(await http.get(address('/x'))).toBe('Olá');
    servers.answerNext({ path: '*', status: 200, body: '' });
    expect(await http.get(address('/x'))).toBe('');
    servers.answerNext({ path: '*', status: 200, body: '{"detail":"Cart deleted"}' });
    expect(await http.delete(address('/x'))).toMatchObject({
      status: 200,
      data: '{"detail":"Cart deleted"}',
    });
  });

  describe('signs the customer out', () => {
    const own = { Authorization: 'Api-Key x' };
    const former = { Authorization: 'token demo-token-9' };

    it.each([
      { method: 'get', path: '/api/cart/market/101', status: 401, out: true },
      { method: 'get', path: '/api/products/departments/101', status: 403, out: true },
      { method: 'get', path: '/v3/accounts/orders/', status: 401, out: false },
      { method: 'post', path: '/auth/phone/send/', status: 401, out: true },
      { method: 'patch', path: '/auth/me', status: 401, out: true },
      { method: 'patch', path: '/auth/me', status: 403, out: false },
      { method: 'delete', path: '/auth/me', status: 401, out: false },
      { method: 'post', path: '/campaign', status: 401, headers: own, out: false },
      { method: 'post', path: '/auth/phone/send/', status: 401, headers: former, out: false },
    ] as const)('$method $path answered $status: $out', async ({ method, path, status, out, ...rest }) => {
      const headers = 'headers' in rest ? rest.headers : undefined;
      servers.answerNext({ path: '*', status });
      const http = create(HttpService);
      await expect(http[method](address(path), undefined, headers)).rejects.toBeDefined();
      expect(await storage.get('user')).toEqual(out ? null : marina);
      expect(navigateForward.mock.calls).toEqual(out ? [['/auth']] : []);
    });

    it('only once when several requests are refused together', async () => {
      servers.answerNext({ path: '*', status: 401, times: 2 });
      const http = create(HttpService);
      await Promise.allSettled([http.post(address('/a')), http.post(address('/b'))]);
      expect(navigateForward).toHaveBeenCalledTimes(1);
    });
  });

  it('knows the campaign servers by their key and never signs anybody out for them', async () => {
    const http = create(CampaignHttpService);
    servers.answerNext({ path: '*', status: 401, body: { detail: 'Não' } });
    await expect(http.post(address('/list/crm/'))).rejects.toEqual({ detail: 'Não' });
    expect(servers.received[0].headers['authorization']).toMatch(/^Api-Key demoCrmC/);
    expect(await storage.get('user')).toEqual(marina);
  });
});
