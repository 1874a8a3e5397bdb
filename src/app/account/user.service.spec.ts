import { noConnection } from '../device/http-transport.service';
import type { PushService } from '../device/push.service';
import type { StorageService } from '../device/storage.service';
import { HttpFailure } from '../shell/core/http-failure';
import type { HttpService } from '../shell/core/http.service';
import { PersonalDataService } from '../shell/core/personal-data.service';
import type { ToastService } from '../shell/core/toast.service';
import type { PersonRegistration } from './register/registration-body';
import type { ExternalSaleProfile, SellerCustomer, User } from './user.model';
import { UserService } from './user.service';

const marina = { id: 1, first_name: 'Marina', company: null, token: 'm' } as User;
const bruno = { id: 2, first_name: 'Bruno', company: { cnpj: '11222333000181' } } as User;

const noPush = {
  init: () => Promise.reject(new Error('no push here')),
} as Partial<PushService> as PushService;

function phoneWith(stored: Record<string, unknown> = {}) {
  const kept = new Map(Object.entries(stored));
  const storage = {
    get: async (key: string) => kept.get(key) ?? null,
    set: async (key: string, value: unknown) => void kept.set(key, value),
    remove: async (key: string) => void kept.delete(key),
    update: async (key: string, change: (value: unknown) => unknown) => {
      const value = change(kept.get(key) ?? null);
      if (value === null) kept.delete(key);
      else kept.set(key, value);
      return value;
    },
  } as Partial<StorageService> as StorageService;
  const http = {
    get: vi.fn(),
    post: vi.fn().mockResolvedValue({}),
    patch: vi.fn(),
  };
  const toast = { customToast: vi.fn() };
  const service = new UserService(
    http as Partial<HttpService> as HttpService,
    storage,
    {} as PersonalDataService,
    noPush,
    toast as Partial<ToastService> as ToastService,
  );
  return { service, http, kept, toast };
}

const registration = { email: 'bruno@exemplo.com', password: 'segredo123', city: 'São Luís - MA' };

function register(service: UserService, corrected: Partial<PersonRegistration> = {}) {
  return service.formRegister('pf', { ...registration, ...corrected } as PersonRegistration);
}

describe('UserService', () => {
  it('signs in with the profile that belongs to the new token', async () => {
    const { service, http, kept } = phoneWith();
    http.post.mockResolvedValue({ auth_token: 'b' });
    http.get.mockResolvedValue(bruno);

    await service.formLogin({ email: 'bruno@exemplo.com', password: 'segredo123' });

    expect(http.get.mock.calls[0]).toEqual([
      expect.stringContaining('/auth/me'),
      undefined,
      { Authorization: 'token b' },
    ]);
    expect(kept.get('user')).toEqual({ ...bruno, token: 'b', userId: 2 });
    expect(kept.get('userPJ')).toBe(true);
  });

  it('stays signed out when the profile cannot be read, and says so', async () => {
    const { service, http, kept, toast } = phoneWith();
    http.post.mockResolvedValue({ auth_token: 'b' });
    http.get.mockRejectedValue({ status: 500 });

    await expect(service.formLogin({ email: 'b', password: 'p' })).rejects.toEqual({ status: 500 });
    expect(kept.has('user')).toBe(false);
    expect(toast.customToast).toHaveBeenCalledOnce();
  });

  it.each([
    { login: {}, profile: bruno },
    { login: '<html>Wi-Fi</html>', profile: bruno },
    { login: { auth_token: 'b' }, profile: {} },
    { login: { auth_token: 'b' }, profile: '<html>Wi-Fi</html>' },
  ])('signs nobody in on the answers $login and $profile, and says so', async ({ login, profile }) => {
    const { service, http, kept, toast } = phoneWith();
    http.post.mockResolvedValue(login);
    http.get.mockResolvedValue(profile);

    await expect(service.formLogin({ email: 'b', password: 'p' })).rejects.toThrow();
    expect(kept.size).toBe(0);
    expect(toast.customToast).toHaveBeenCalledOnce();
  });

  it.each([{ id: 1 }, { id: 1, token: '' }, { token: 'm' }])(
    'takes the stored %o for nobody',
    async (user) => {
      expect(await phoneWith({ user }).service.getCurrentUser()).toBeNull();
    },
  );

  it.each([
    { status: 400, text: 'Ops! Impossível fazer login com as credenciais fornecidas.' },
    { status: 401, text: 'Ops! Impossível fazer login com as credenciais fornecidas.' },
    { status: noConnection, text: 'Ops! Algo deu errado, tente novamente!' },
  ])('tells a customer whose sign-in is answered $status why', async ({ status, text }) => {
    const { service, http, toast } = phoneWith();
    http.post.mockRejectedValue(new HttpFailure(status));
    await expect(service.formLogin({ email: 'b', password: 'p' })).rejects.toMatchObject({ status });
    expect(toast.customToast.mock.calls).toEqual([['errorToast', text]]);
  });

  it.each(['/auth/login', '/auth/me', '/auth/register'])(
    'signs nobody in when %s answers later than anybody waits',
    async (slow) => {
      vi.useFakeTimers();
      onTestFinished(() => void vi.useRealTimers());
      const { service, http, kept, toast } = phoneWith();
      const answer = (body: unknown) => (url: string) =>
        new Promise((resolve) => setTimeout(resolve, url.endsWith(slow) ? 34_000 : 10, body));
      http.post.mockImplementation(answer({ auth_token: 'm' }));
      http.get.mockImplementation(answer({ ...bruno, id: 1 }));
      const given = vi.fn();
      (slow === '/auth/register' ? register(service) : service.formLogin(registration)).catch(given);
      await vi.dynamicImportSettled();
      await vi.advanceTimersByTimeAsync(30_000);
      expect(given).toHaveBeenCalledOnce();
      expect(toast.customToast).toHaveBeenCalledOnce();

      await service.setCurrentUser({ ...marina, id: 3 });
      await vi.advanceTimersByTimeAsync(10_000);
      expect(kept.get('user')).toEqual({ ...marina, id: 3 });
      expect(kept.get('userPJ')).toBe(false);
      expect(toast.customToast).toHaveBeenCalledOnce();
    },
  );

  it.each([
    { register: 400, login: 200, signsIn: true },
    { register: 400, login: 400, failure: { status: 400 } },
    { register: noConnection, login: 200, signsIn: true },
    { register: 504, login: 400, failure: { status: 0 } },
    { register: noConnection, login: noConnection, failure: { unanswered: true } },
  ])(
    'a registration answered $register has opened an account if its password signs in ($login)',
    async ({ register: registered, login, signsIn, failure }) => {
      vi.useFakeTimers();
      onTestFinished(() => void vi.useRealTimers());
      const { service, http } = phoneWith();
      http.get.mockResolvedValue(bruno);
      http.post.mockImplementation((url: string) => {
        const status = url.endsWith('/auth/register') ? registered : login;
        return status === 200
          ? Promise.resolve({ auth_token: 'b' })
          : Promise.reject(new HttpFailure(status));
      });
      const outcome = register(service).catch((reason: unknown) => reason);
      await vi.advanceTimersByTimeAsync(30_000);
      expect(await outcome).toMatchObject(signsIn ? { id: 2, token: 'b' } : failure!);
    },
  );

  it('signs in to a new account of which the sign-in hears a moment later', async () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const { service, http, toast } = phoneWith();
    http.get.mockResolvedValue(bruno);
    const startedAt = Date.now();
    http.post.mockImplementation(async (url: string) => {
      if (url.endsWith('/auth/login') && Date.now() - startedAt < 1500) throw new HttpFailure(400);
      return { auth_token: 'b' };
    });
    const outcome = register(service);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(5000);
    expect(await outcome).toMatchObject({ id: 2, token: 'b' });
    expect(toast.customToast).not.toHaveBeenCalled();
  });

  it.each([
    { held: { phone: '(98) 90000-0310', first_name: 'ÍRIS', birthdate: undefined }, told: 0 },
    { held: { phone: '(98) 90000-0311' }, told: 1 },
  ])('tells $told times that an account which was open already holds $held', async ({ held, told }) => {
    const { service, http, toast } = phoneWith();
    http.get.mockResolvedValue({ ...bruno, ...held });
    http.post.mockResolvedValue({ auth_token: 'b' }).mockRejectedValueOnce(new HttpFailure(400));
    await register(service, { phone: '98900000310', firstName: 'Íris', birthdate: '12/05/1990' });
    expect(toast.customToast).toHaveBeenCalledTimes(told);
  });

  it('lays a profile over the stored user', async () => {
    const { service, http, kept } = phoneWith({ user: marina });
    const told = vi.fn();
    service.userSubject.subscribe(told);
    const partner = { id: 1, c2c_seller: true };
    http.get.mockResolvedValue(partner);
    expect(await service.getProfile()).toEqual(partner);
    expect(kept.get('user')).toEqual({ ...marina, c2c_seller: true });
    await service.getProfile();
    expect(told).toHaveBeenCalledOnce();
  });

  it.each([
    { change: (service: UserService) => service.update({}), holds: { first_name: 'Mara' } },
    { change: (service: UserService) => service.verifyPhone('123456'), holds: { phone_verified: true } },
  ])('a profile that was asked for earlier takes nothing back: $holds', async ({ change, holds }) => {
    const { service, http, kept } = phoneWith({ user: marina });
    const { promise: profile, resolve } = Promise.withResolvers<object>();
    http.get.mockReturnValue(profile);
    const read = service.getProfile();
    http.patch.mockResolvedValue({ id: 1, ...holds });
    await change(service);
    resolve({ ...marina, phone_verified: false });
    expect(await read).toMatchObject(holds);
    expect(kept.get('user')).toEqual({ ...marina, ...holds });
  });

  it('loses neither of two changes that come at once', async () => {
    const { service, kept } = phoneWith({ user: marina });
    await Promise.all([
      service.updateUserStorage({ phone_verified: true }),
      service.updateUserStorage({ c2c_seller: true }),
    ]);
    expect(kept.get('user')).toEqual({ ...marina, phone_verified: true, c2c_seller: true });
  });

  it('keeps fields that only the phone knows when the profile changes', async () => {
    const { service, http, kept } = phoneWith({ user: marina });
    const changed = { id: 1, first_name: 'Mara', company: null };
    http.patch.mockResolvedValue(changed);

    expect(await service.update({ first_name: 'Mara' })).toEqual(changed);
    expect(kept.get('user')).toEqual({ ...marina, first_name: 'Mara' });
  });

  it('shows what was saved though the answer is empty and the next read is behind', async () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const { service, http, kept } = phoneWith({ user: marina });
    const changed = { ...marina, first_name: 'Mara' };
    http.patch.mockResolvedValue(null);
    http.get.mockResolvedValue(changed).mockResolvedValueOnce(marina);
    const updating = service.update({ first_name: 'Mara' });
    await vi.advanceTimersByTimeAsync(5000);
    expect(await updating).toEqual(changed);
    expect(kept.get('user')).toEqual(changed);
  });

  it.each([
    { type: 0 as const, answer: { market_list: [] }, kept: [] },
    { type: 0 as const, answer: { market_list: null }, kept: null },
    { type: 0 as const, answer: {}, kept: [{ id: 301 }] },
    { type: 1 as const, answer: { market_list: [] }, kept: [{ id: 301 }] },
    { type: 0 as const, answer: null, kept: [{ id: 301 }] },
  ])(
    'a salesperson whom type $type tells $answer keeps the centres $kept',
    async ({ type, answer, kept }) => {
      const seller = { is_seller: true, seller: { market_list: [] } };
      const known = { is_seller: true, seller: { market_list: [{ id: 301 }] } };
      const user = { ...marina, external_sale_profile: seller };
      const phone = phoneWith({ user, externalProfile: known });
      phone.http.get.mockImplementation(async (url: string) =>
        url.endsWith('/auth/me') ? user : answer && { ...seller, seller: answer },
      );
      await phone.service.keepExternalProfile(await phone.service.getExternalProfile(type));
      expect(phone.kept.get('externalProfile')).toMatchObject({ seller: { market_list: kept } });
    },
  );

  it.each([
    { profile: { is_seller: true, customer: null }, read: [{ id: 2 }], customer: [{ id: 2 }] },
    { profile: { is_seller: true, customer: null }, read: undefined, customer: [{ id: 1 }] },
    { profile: { is_customer: true, customer: { id: 3 } }, read: undefined, customer: { id: 3 } },
  ])('keeps $profile with the customers $customer', async ({ profile, read, customer }) => {
    const { service, kept } = phoneWith({ externalProfile: { is_seller: true, customer: [{ id: 1 }] } });
    await service.keepExternalProfile(profile as object as ExternalSaleProfile, read as SellerCustomer[]);
    expect(kept.get('externalProfile')).toEqual({ ...profile, customer });
  });

  it('counts the partner programme as closed when the server does not answer', async () => {
    const { service, http, kept } = phoneWith({ socinda: { c2c_enabled: true } });
    http.get.mockRejectedValue({ status: 1 });
    await expect(service.getSocinda()).rejects.toEqual({ status: 1 });
    expect(http.get.mock.calls[0][2]).toEqual({ Authorization: 'token null' });
    expect(kept.get('socinda')).toEqual({ c2c_enabled: false });
  });

  it('asks for nobody’s profile or credit', async () => {
    const { service, http } = phoneWith();
    expect(await service.getProfile()).toEqual({});
    await expect(service.getUserBalance(116)).rejects.toThrow();
    await expect(service.deleteAccount()).rejects.toThrow();
    expect(http.get).not.toHaveBeenCalled();
  });

  it('finds a customer by a CNPJ with its marks, whose slash is no step of the path', async () => {
    const { service, http } = phoneWith();
    http.get.mockResolvedValue({});
    await service.getInfoCustomer('90.100.203/0001-42');
    expect(http.get.mock.calls[0][0]).toMatch(/\/customers\/90\.100\.203%2F0001-42\/$/);
  });

  it.each([
    [null, false],
    [{ user_active: 0 }, false],
    [{ user_active: '0' }, false],
    [{ user_active: false }, false],
    [{ user_active: 1 }, true],
    [{}, true],
  ])('finds the credit %o active: %s', async (balance, active) => {
    const { service, kept } = phoneWith();
    kept.set('balance', balance);
    expect(service.hasBalance(await service.getBalanceStorage())).toBe(active);
  });
});
