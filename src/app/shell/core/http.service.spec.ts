import { settings } from '../../../settings/settings';
import { launch, onlinePhone } from '../../../testing/test-phone';
import { HttpFailure } from './http-failure';
import { logFailure } from './log-failure';
import { unasked } from './unasked';

const connectionLost = 'Houve problemas com sua conexão, tente novamente mais tarde.';
const expired = 'Seu acesso expirou, entre novamente para continuar.';
const marina = { id: 1, token: 'demo-token-1' };

const address = (path: string) => settings.apiUrl + path;
const pause = () => new Promise((resolve) => setTimeout(resolve, 150));
const userOfNextPage = () => launch().storage.get('user');

async function marinasPhone() {
  const phone = await onlinePhone();
  await phone.storage.set('user', marina);
  return phone;
}

describe('HttpService', () => {
  it.each(['10020030169', '100.200.301-69', '90.100.201/0001-53'])(
    'logs neither the document %s nor a refusal',
    async (document) => {
      const { http, servers } = await marinasPhone();
      const said = `${document} já existe`;
      servers.answerNext({ path: '*', status: 400, body: { message: said, detail: said } });
      await http.post(address(`/customers/${document}/?document=${document}`)).catch(logFailure('Customer'));

      const log = JSON.stringify([console.info, console.warn].map((write) => vi.mocked(write).mock.calls));
      expect(log).toContain('status 400');
      expect(log).not.toContain(document);
      expect(log).not.toContain('já existe');
    },
  );

  it('sends the token of the signed-in user, but nothing beside an own header set', async () => {
    const { http, servers } = await marinasPhone();
    expect(await http.get(address('/auth/me'))).toMatchObject({ first_name: 'Marina' });

    await expect(http.get(address('/auth/me'), undefined, { 'Api-Key': 'a' })).rejects.toMatchObject({
      status: 401,
    });
    expect(servers.received.map((request) => request.headers['authorization'])).toEqual([
      'token demo-token-1',
      undefined,
    ]);
  });

  it.each(['/search/x', '/commerce/../search/x', '/commerce-of-others/x'])(
    'keeps the token from %s',
    async (path) => {
      const { http, servers } = await marinasPhone();
      servers.answerNext({ path: '*', status: 200 });
      await http.get(location.origin + path);
      expect(servers.received[0].headers['authorization']).toBeUndefined();
    },
  );

  it('sends nothing more once the customer has signed out', async () => {
    const { http, servers, personalData, startAnew } = await marinasPhone();
    void personalData.forget();
    void http.post(address('/auth/me'));
    await vi.waitFor(() => expect(startAnew).toHaveBeenCalledOnce());
    expect(servers.received).toEqual([]);
  });

  it('reads again after a lost connection, with twice the patience, also in later reads', async () => {
    const { http, servers, transport, showToast } = await marinasPhone();
    const send = vi.spyOn(transport, 'send');
    const timeouts = () => send.mock.calls.map(([{ timeout }]) => timeout);
    servers.answerNext({ path: '/commerce/auth/me', status: 0 });
    expect(await http.get(address('/auth/me'))).toMatchObject({ first_name: 'Marina' });
    expect(timeouts()).toEqual([60, 120]);
    expect(showToast).not.toHaveBeenCalled();

    servers.answerNext({ path: '/commerce/auth/me', status: 0, times: 4 });
    await expect(http.get(address('/auth/me'))).rejects.toMatchObject({ status: 1 });
    expect(showToast.mock.calls).toEqual([[connectionLost]]);

    await http.get(address('/auth/me'));
    await http.patch(address('/auth/me'));
    expect(timeouts()).toEqual([60, 120, 120, 240, 480, 480, 480, 60]);
  });

  it('says nothing of a lost connection where the app has asked by itself', async () => {
    const { http, servers, showToast } = await marinasPhone();
    servers.answerNext({ path: '*', status: 0, times: 8 });
    await expect(unasked(() => http.get(address('/auth/me')))).rejects.toMatchObject({ status: 1 });
    expect(showToast).not.toHaveBeenCalled();
    await expect(http.get(address('/auth/me'))).rejects.toMatchObject({ status: 1 });
    expect(showToast).toHaveBeenCalledOnce();
  });

  it.each([
    { method: 'GET', status: 502 },
    { method: 'POST', status: 0 },
    { method: 'POST', status: 504 },
  ] as const)(
    'asks again after a $method that got $status, four times at most',
    async ({ method, status }) => {
      const { http, servers } = await marinasPhone();
      const url = address('/auth/me');
      const ask = () => (method === 'GET' ? http.get(url) : http.ask(url));
      servers.answerNext({ path: '*', status, times: 3 });
      servers.answerNext({ path: '*', status: 200, body: 'Olá' });
      expect(await ask()).toBe('Olá');

      servers.answerNext({ path: '*', status, times: Infinity });
      await expect(ask()).rejects.toBeInstanceOf(HttpFailure);
      expect(servers.received).toHaveLength(8);
    },
  );

  it('never sends a write twice', async () => {
    const { http, servers } = await marinasPhone();
    servers.answerNext({ path: '/commerce/auth/me', status: 0 });
    await expect(http.patch(address('/auth/me'))).rejects.toMatchObject({
      unanswered: true,
      body: undefined,
    });
    expect(servers.received).toHaveLength(1);
  });

  it.each([
    {
      status: 400,
      body: '{"detail":"Não"}',
      failure: { detail: 'Não' },
      forgets: true,
    },
    { status: 500, body: 'Ops', failure: { body: 'Ops', detail: undefined }, forgets: true },
    {
      status: 500,
      body: '{"detail":"duplicate key value","email":"Já existe"}',
      failure: { body: { email: 'Já existe' }, detail: undefined },
      forgets: true,
    },
    { status: 422, body: '{"email":"Já existe"}', failure: { body: { email: 'Já existe' } }, forgets: false },
    { status: 503, body: '<html>', failure: { body: '<html>' }, forgets: false },
  ])(
    'rejects a post that is answered $status as screens read it',
    async ({ status, body, failure, forgets }) => {
      const { http, servers, pageStore } = await marinasPhone();
      pageStore.set('segmented_campaign', '[]');
      servers.answerNext({ path: '/commerce/auth/login', status, body });
      await expect(http.post(address('/auth/login'))).rejects.toMatchObject({
        ...failure,
        status,
        text: body,
        unanswered: false,
      });
      expect(pageStore.get('segmented_campaign')).toBe(forgets ? null : '[]');
    },
  );

  it('answers texts that are no JSON as they are, and deletions unparsed', async () => {
    const { http, servers } = await marinasPhone();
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
      const { http, servers, startAnew } = await marinasPhone();
      const headers = 'headers' in rest ? rest.headers : undefined;
      servers.answerNext({ path: '*', status });
      await expect(http[method](address(path), undefined, headers)).rejects.toBeDefined();
      await pause();
      expect(await userOfNextPage()).toEqual(out ? null : marina);
      expect(startAnew.mock.calls).toEqual(out ? [[{ address: '/auth', words: [expired], kept: [] }]] : []);
    });

    it('only once when several requests are refused together', async () => {
      const { http, servers, startAnew } = await marinasPhone();
      servers.answerNext({ path: '*', status: 401, times: 2 });
      await Promise.race([http.post(address('/a')), http.post(address('/b'))]).catch(() => undefined);
      await pause();
      expect(startAnew).toHaveBeenCalledOnce();
    });
  });

  it.each([
    { server: settings.apiUrl, ended: true },
    { server: settings.apiCashbackUrl, ended: false },
  ])('believes $server that the sign-in has ended: $ended', async ({ server, ended }) => {
    const { http, servers } = await marinasPhone();
    servers.answerNext({ path: '*', status: 401, times: 2 });
    await expect(http.get(`${server}/invoices/`)).rejects.toMatchObject({ status: 401 });
    expect(http.tokenRefused()).toBe(ended);
    await expect(http.post(`${server}/consumer/`)).rejects.toMatchObject({ status: 401 });
    await pause();
    expect(await userOfNextPage()).toEqual(ended ? null : marina);
  });

  it('knows the campaign servers by their key and never signs anybody out for them', async () => {
    const { campaignHttp: http, servers, storage } = await marinasPhone();
    servers.answerNext({ path: '*', status: 401, body: { detail: 'Não' } });
    await expect(http.post(address('/list/crm/'))).rejects.toMatchObject({ detail: 'Não' });
    expect(servers.received[0].headers['authorization']).toMatch(/^Api-Key demoCrmC/);
    expect(await storage.get('user')).toEqual(marina);
  });
});
