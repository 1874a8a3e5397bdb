import { Injectable } from '@angular/core';
import { BehaviorSubject, defer, map, merge, Subject } from 'rxjs';
import { settings } from '../../settings/settings';
import type { Headers } from '../device/http-transport.service';
import { PushService } from '../device/push.service';
import { StorageService } from '../device/storage.service';
import { failureOf } from '../shell/core/http-failure';
import { HttpService } from '../shell/core/http.service';
import { logFailure } from '../shell/core/log-failure';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { recordOf, storedRecordOf } from '../shell/core/records-of';
import { somethingWentWrong, ToastService } from '../shell/core/toast.service';
import { AccountRequests } from './account-requests';
import { errorLines } from './error-lines';
import { registrationBody, type RegistrationOf } from './register/registration-body';
import type {
  Credentials,
  CreditLimit,
  ExternalSaleProfile,
  NewUserEvent,
  PartnerProgrammeSwitch,
  SellerCustomer,
  User,
} from './user.model';

/** The signed-in user: the only writer of what the phone knows about the person. */
@Injectable({ providedIn: 'root' })
export class UserService extends AccountRequests {
  /** The kinds of account: a person's and a company's. */
  readonly userPF = 'pf';
  readonly userPJ = 'pj';

  private readonly storedUser = new Subject<User>();
  /** The user after each change. A new subscriber waits for the next one. */
  readonly userSubject = this.storedUser.asObservable();
  /** The user of now, then of each change; null when nobody is signed in. */
  readonly currentUser$ = merge(
    defer(() => this.getCurrentUser()),
    this.userSubject,
    this.personalData.forgotten$.pipe(map(() => null)),
  );

  private readonly logOut = new BehaviorSubject(false);
  /** True from the first sign-out on: a screen that opens later hears of it too. */
  readonly logOut$ = this.logOut.asObservable();

  private readonly newUser = this.personalData.kept<NewUserEvent | null>(null);
  readonly newUser$ = this.newUser.asObservable();

  /** The account that was opened last, while nobody has signed in with it. */
  private opened?: string;

  constructor(
    http: HttpService,
    private readonly storage: StorageService,
    private readonly personalData: PersonalDataService,
    private readonly push: PushService,
    private readonly toast: ToastService,
  ) {
    super(http);
  }

  // Signing in and out

  /** The signed-in user, or null. */
  async getCurrentUser(): Promise<User | null> {
    return storedRecordOf<User>(await this.storage.get('user'), 'id', ({ token }) => !!token);
  }

  getUser(): Promise<User | null> {
    return this.getCurrentUser();
  }

  /** Tells the customer itself when it fails. */
  async formLogin({ email, password }: Credentials): Promise<User> {
    const login = { password, email };
    const answer = await this.http.post(`${settings.apiUrl}/auth/login`, login, undefined, true);
    try {
      const { auth_token } = recordOf<{ auth_token: string }>(answer, ({ auth_token }) => !!auth_token);
      const profile = (await this.getProfile(auth_token)) as User;
      return await this.setCurrentUser({ ...profile, token: auth_token, userId: profile.id });
    } catch (reason) {
      this.tellFailure();
      throw reason;
    }
  }

  /** Opens an account and signs in with it. Tells the customer what no text of the server explains. */
  async formRegister(...registration: RegistrationOf): Promise<User> {
    const body = registrationBody(...registration);
    const account = JSON.stringify(body);
    // Tried again after the sign-in alone had failed, a registration would be refused for its own account.
    if (account !== this.opened) await this.openAccount(body);
    this.opened = account;
    const [, { email, password }] = registration;
    const user = await this.formLogin({ email, password });
    this.opened = undefined;
    return user;
  }

  async logout(): Promise<void> {
    await this.personalData.forget();
    this.evtLogout();
  }

  evtLogout(): void {
    this.logOut.next(true);
  }

  evtNewUser(event: NewUserEvent): void {
    this.newUser.next(event);
  }

  // The user's record

  /** The profile as the server has it now. Empty when nobody is signed in. */
  async getProfile(token?: string): Promise<Partial<User>> {
    const known = token ?? (await this.getCurrentUser())?.token;
    if (!known) return {};
    const answer = await this.http.get(`${settings.apiUrl}/auth/me`, undefined, authorization(known));
    const profile = recordOf<User>(answer, 'id');
    void this.storage.set('userPJ', isCompany(profile));
    return profile;
  }

  /** Keeps a user on the phone, in place of the one before. */
  async setCurrentUser(user: User): Promise<User> {
    const before = await this.getCurrentUser();
    if (before && before.id !== user.id) {
      await this.personalData.forget();
      void this.storage.set('userPJ', isCompany(user));
    }
    await this.storage.set('user', user);
    // A customer without push messages is signed in all the same.
    this.registerNotificationId().catch(logFailure('Push registration'));
    this.storedUser.next(user);
    return user;
  }

  /** Lays new fields over the stored user. Fails when that person has signed out. */
  async updateUserStorage(fields: Partial<User>): Promise<User> {
    const user = await this.getCurrentUser();
    if (!user || (fields.id !== undefined && fields.id !== user.id)) {
      throw new Error('This person is no longer signed in');
    }
    return this.setCurrentUser({ ...user, ...fields });
  }

  /** Changes the profile on the server, then on the phone. */
  async update(fields: object, kind: 'pf' | 'pj' | '' = ''): Promise<User> {
    const address = kind === this.userPJ ? '/auth/company' : '/auth/me';
    const answer = recordOf<User>(await this.http.patch(settings.apiUrl + address, fields));
    await this.updateUserStorage(answer);
    return answer;
  }

  /** Lets the servers send this phone messages for the user. False when nobody is signed in. */
  async registerNotificationId(): Promise<boolean> {
    if (!(await this.getCurrentUser())) return false;
    await this.push.init(settings.pushAppId);
    await this.http.post(`${settings.apiUrl}/auth/notification`, { id: await this.push.playerId() });
    return true;
  }

  /** Whether the account is a company's. Null before the first profile was read. */
  checkUserIsPJ(): Promise<boolean | null> {
    return this.storage.get<boolean>('userPJ');
  }

  /** Asks whether the partner programme is open to the user; closed until the server has answered. */
  async getSocinda(token?: string): Promise<PartnerProgrammeSwitch> {
    this.setStorageSocinda({ c2c_enabled: false });
    // Signed out, the server wants to read "token null".
    const known = token ?? (await this.getCurrentUser())?.token ?? 'null';
    const answer = await this.http.get(
      `${settings.urlSocinda}/socindaenabled`,
      undefined,
      authorization(known),
    );
    const programme = recordOf<PartnerProgrammeSwitch>(answer);
    this.setStorageSocinda(programme);
    return programme;
  }

  // What else the phone keeps about the person. Writes apply in order, so nobody needs to wait for them.

  async getStorageSocinda(): Promise<PartnerProgrammeSwitch | null> {
    return storedRecordOf<PartnerProgrammeSwitch>(await this.storage.get('socinda'));
  }

  setStorageSocinda(value: PartnerProgrammeSwitch): void {
    void this.storage.set('socinda', value);
  }

  removeStorageSocinda(): void {
    void this.storage.remove('socinda');
  }

  getStorageFirstLogin(): Promise<boolean | null> {
    return this.storage.get('firstLogin');
  }

  setStorageFirstLogin(flag: boolean): void {
    void this.storage.set('firstLogin', flag);
  }

  removeStorageFirstLogin(): void {
    void this.storage.remove('firstLogin');
  }

  async getUserExternalProfileStorage(): Promise<ExternalSaleProfile | null> {
    return storedRecordOf<ExternalSaleProfile>(await this.storage.get('externalProfile'));
  }

  setUserExternalProfileStorage(profile: ExternalSaleProfile): void {
    void this.storage.set('externalProfile', profile);
  }

  removeUserExternalProfileStorage(): void {
    void this.storage.remove('externalProfile');
  }

  /** The company that a salesperson buys for. */
  async getCustomerStorage(): Promise<SellerCustomer | null> {
    return storedRecordOf<SellerCustomer>(await this.storage.get('customer'));
  }

  setCustomerStorage(customer: SellerCustomer): void {
    void this.storage.set('customer', customer);
  }

  removeCustomerStorage(): void {
    void this.storage.remove('customer');
  }

  /** The credit of that company at the current branch. */
  async getBalanceStorage(): Promise<CreditLimit | null> {
    return storedRecordOf<CreditLimit>(await this.storage.get('balance'));
  }

  setBalanceStorage(balance: CreditLimit): void {
    void this.storage.set('balance', balance);
  }

  removeBalanceStorage(): void {
    void this.storage.remove('balance');
  }

  protected async tokenHeader(): Promise<Headers> {
    const user = await this.getCurrentUser();
    if (!user) throw new Error('Nobody is signed in');
    return authorization(user.token);
  }

  private async openAccount(body: object): Promise<void> {
    try {
      await this.http.post(`${settings.apiUrl}/auth/register`, body);
    } catch (reason) {
      if (errorLines(failureOf(reason).text).length === 0) this.tellFailure();
      throw reason;
    }
  }

  private tellFailure(): void {
    void this.toast.customToast('errorToast', somethingWentWrong);
  }
}

function authorization(token: string): Headers {
  return { Authorization: `token ${token}` };
}

function isCompany(profile: User): boolean {
  return profile.company?.cnpj !== undefined;
}
