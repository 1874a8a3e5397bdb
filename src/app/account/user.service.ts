import { Injectable } from '@angular/core';
import { BehaviorSubject, defer, merge, Subject } from 'rxjs';
import { settings } from '../../settings/settings';
import type { Headers } from '../device/http-transport.service';
import { PushService } from '../device/push.service';
import { StorageService } from '../device/storage.service';
import type { StoredKey } from '../device/stored-keys';
import { failureOf, type HttpFailure } from '../shell/core/http-failure';
import { HttpService } from '../shell/core/http.service';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { logFailure } from '../shell/core/log-failure';
import { lookTwice } from '../shell/core/look-twice';
import { NewerWrites } from '../shell/core/newer-writes';
import { type Farewell, PersonalDataService } from '../shell/core/personal-data.service';
import { recordOf, storedRecordOf } from '../shell/core/records-of';
import { sameValues } from '../shell/core/same-values';
import { somethingWentWrong, ToastService, untilClosed } from '../shell/core/toast.service';
import { patience, waitedFor } from '../shell/core/waited-for';
import { within } from '../shell/core/within';
import { AccountEntry, isSignInRefused } from './account-entry';
import { AccountRequests } from './account-requests';
import { authorization } from './authorization';
import { errorLines } from './error-lines';
import { pageAfterSignIn } from './next-page';
import type { RegistrationOf } from './register/registration-body';
import { creditFields, customerFields, isInSales, profileFields, userFields } from './user-fields';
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
  );

  private readonly storedProfile = new Subject<ExternalSaleProfile | null>();
  /** What the user is in the group's sales system: as the phone knows it now, then after each change. */
  readonly externalProfile$ = merge(
    defer(() => this.getUserExternalProfileStorage()),
    this.storedProfile,
  );

  private readonly newUser = new BehaviorSubject<NewUserEvent | null>(null);
  readonly newUser$ = this.newUser.asObservable();

  private readonly accountEntry = new AccountEntry(this.http);
  /** Each read of the profile has a number. Answers to reads up to `newestRead` are out of date. */
  private reads = 0;
  private newestRead = 0;
  private readonly written = new NewerWrites<User>();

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
    return userIn(await this.storage.get('user'));
  }

  /**
   * Tells the customer itself when it fails. An answer that comes later than he waits signs nobody in. `next` is the page
   * that a guest asked for.
   */
  async formLogin(credentials: Credentials, next?: string): Promise<User> {
    let user: User;
    try {
      user = await waitedFor(this.accountEntry.signIn(credentials));
    } catch (reason) {
      const text = isSignInRefused(reason)
        ? 'Ops! Impossível fazer login com as credenciais fornecidas.'
        : somethingWentWrong;
      void this.toast.customToast('errorToast', text);
      throw reason;
    }
    return this.setCurrentUser(user, { next });
  }

  /** Opens an account and signs in with it. Tells the customer itself when the server doesn't explain a failure. */
  async formRegister(...registration: RegistrationOf): Promise<User> {
    const [kind, values] = registration;
    const document = kind === 'pj' ? values.cnpj : values.cpf;
    let entry: { account: User; isAsTyped: boolean };
    try {
      const { registrationBody } = await import('./register/registration-body');
      const form = registrationBody(...registration);
      entry = await waitedFor(this.accountEntry.register(form, document, values));
    } catch (reason) {
      const text = registrationFailureText(failureOf(reason));
      if (text) void this.toast.customToast('errorToast', text);
      throw reason;
    }
    const word = entry.isAsTyped
      ? undefined
      : 'Você já tinha uma conta e entrou nela. Confira em "Dados pessoais" se tudo está certo.';
    const user = await this.setCurrentUser(entry.account, { word });
    if (word) void this.toast.customToast('primaryToast', word, 'top', untilClosed);
    return user;
  }

  /** The app starts anew. */
  logout(): Promise<never> {
    this.evtLogout();
    return this.personalData.forget();
  }

  evtNewUser(event: NewUserEvent): void {
    this.newUser.next(event);
  }

  async changePassword(body: { current_password: string; new_password: string }): Promise<void> {
    const user = await this.getCurrentUser();
    if (!user) throw new Error('Nobody is signed in');
    const account = await this.accountEntry.changePassword(body, user);
    // A new sign-in may have ended the former token.
    if (account) await this.updateUserStorage(account);
  }

  // The user's record

  /** Reads the profile from the server and keeps it on the phone. Empty when nobody is signed in. */
  async getProfile(): Promise<Partial<User>> {
    const read = ++this.reads;
    const user = await this.getCurrentUser();
    if (!user) return {};
    const profile = await this.written.read(() => this.accountEntry.readProfile(user.token));
    // An older answer would take back what the customer has changed since.
    if (read <= this.newestRead) return (await this.getCurrentUser()) ?? {};
    this.newestRead = read;
    await this.updateUserStorage(profile);
    return profile;
  }

  /** Keeps a user on the phone. In place of somebody else, he goes on in an app that has started anew. */
  async setCurrentUser(user: User, { next, word }: Pick<Farewell, 'next' | 'word'> = {}): Promise<User> {
    const before = await this.getCurrentUser();
    if (!before || before.id === user.id) return this.keep(user);
    // No page outlives the change to ask for it later.
    await within(patience, this.getSocinda(user.token)).catch(logFailure('Partner programme'));
    void this.storage.set('user', user);
    void this.storage.set('userPJ', isCompany(user));
    const kept: StoredKey[] = ['user', 'userPJ', 'socinda'];
    return this.personalData.forget({ next: pageAfterSignIn(user, next), word, kept });
  }

  /** Lays new fields over the stored user. Fails when nobody or somebody else is signed in. */
  async updateUserStorage(fields: Partial<User>): Promise<User> {
    const isMeant = ({ id }: User) => fields.id === undefined || fields.id === id;
    const change = { isNews: false };
    const stored = await this.storage.update<User | null>('user', (before) => {
      const user = userIn(before);
      if (!user || !isMeant(user)) return before;
      const changed = { ...user, ...fields };
      change.isNews = !sameValues(changed, user);
      return change.isNews ? changed : before;
    });
    const user = userIn(stored);
    if (!user || !isMeant(user)) throw new Error('This person is no longer signed in');
    // Every screen and the push server hear of a change, and need no news of an unchanged user.
    if (change.isNews) this.tell(user);
    return user;
  }

  /** Changes the profile on the server, then on the phone. */
  async update(fields: object, kind: 'pf' | 'pj' | '' = ''): Promise<User> {
    const address = kind === this.userPJ ? '/auth/company' : '/auth/me';
    const answer = await this.http.patch(settings.apiUrl + address, fields);
    const changed = storedRecordOf<User>(answer, userFields);
    const before = await this.getCurrentUser();
    if (changed && changed.id === before?.id) {
      await this.noteChange(changed);
      return changed;
    }
    // The server may answer with nothing, or with the company alone.
    const look = async () => {
      const profile = await this.getProfile();
      return sameValues({ ...before, ...profile }, before) ? undefined : profile;
    };
    return ((await lookTwice(look)) ?? before) as User;
  }

  /** Fails on a wrong code. After a right one all screens know that the phone is verified. */
  async verifyPhone(code: string): Promise<unknown> {
    const answer = await this.http.post(`${settings.apiUrl}/auth/phone/verify`, { code });
    await this.noteChange({ phone_verified: true });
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
    const user = await this.getCurrentUser();
    const known = token ?? user?.token ?? 'null';
    const answer = await this.http.get(
      `${settings.urlSocinda}/socindaenabled`,
      undefined,
      authorization(known),
    );
    const programme = recordOf<PartnerProgrammeSwitch>(answer, { flags: ['c2c_enabled'] });
    // The visitor for whom it was asked may have signed in.
    const isOutdated = !token && !user && !!(await this.getCurrentUser());
    if (isOutdated) return (await this.getStorageSocinda()) ?? { c2c_enabled: false };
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

  /** No screen reads it. */
  setStorageFirstLogin(flag: boolean): void {
    void this.storage.set('firstLogin', flag);
  }

  async getUserExternalProfileStorage(): Promise<ExternalSaleProfile | null> {
    return storedRecordOf<ExternalSaleProfile>(await this.storage.get('externalProfile'), profileFields);
  }

  /**
   * Keeps on the phone what the user is in the sales system; null once he has left it. The servers tell a salesperson's
   * customers separately, and his centres for one type of sale only: without them, those that the phone knows already stay.
   */
  async keepExternalProfile(
    profile: ExternalSaleProfile | null,
    customers?: SellerCustomer[],
  ): Promise<ExternalSaleProfile | null> {
    const kept = await this.storage.update<ExternalSaleProfile | null>('externalProfile', (before) => {
      if (!profile) return null;
      const known = Array.isArray(before?.customer) ? before.customer : null;
      const customer = profile.is_customer ? profile.customer : (customers ?? known);
      const { seller } = profile;
      const { market_list = before?.seller?.market_list } = seller ?? {};
      return { ...profile, customer, seller: seller && { ...seller, market_list } };
    });
    this.storedProfile.next(kept);
    // His record on the phone may still say what he was.
    if (!kept) await this.updateUserStorage({ external_sale_profile: null });
    return kept;
  }

  /** The company that buys in the current visit: a salesperson's customer, or the user's own. */
  async getCustomerStorage(): Promise<SellerCustomer | null> {
    return storedRecordOf<SellerCustomer>(await this.storage.get('customer'), customerFields);
  }

  setCustomerStorage(customer: SellerCustomer): void {
    void this.storage.set('customer', customer);
  }

  removeCustomerStorage(): void {
    void this.storage.remove('customer');
  }

  /** No screen reads it: each visit asks for the credit anew. */
  setBalanceStorage(balance: CreditLimit): void {
    void this.storage.set('balance', balance);
  }

  removeBalanceStorage(): void {
    void this.storage.remove('balance');
  }

  /** Who never was in the sales system, as far as the phone knows, needs no further question. */
  protected async ownSaleProfile(): Promise<ExternalSaleProfile | null> {
    const [user, stored] = await Promise.all([this.getCurrentUser(), this.getUserExternalProfileStorage()]);
    const own = user?.external_sale_profile ?? null;
    if (!isInSales(own) && !isInSales(stored)) return own;
    return (await this.getProfile()).external_sale_profile ?? null;
  }

  protected async tokenHeader(): Promise<Headers> {
    const user = await this.getCurrentUser();
    if (!user) throw new Error('Nobody is signed in');
    return authorization(user.token);
  }

  /** Lays over the stored user what the server has just changed of him. */
  private async noteChange(fields: Partial<User>): Promise<void> {
    // Profiles that were asked for before this change are out of date.
    this.newestRead = this.reads;
    const before = await this.getCurrentUser();
    const names = Object.keys(fields) as (keyof User)[];
    const changed = names.filter((name) => !sameValues(fields[name], before?.[name]));
    const isFormer = (read: User) => changed.every((name) => sameValues(read[name], before?.[name]));
    if (changed.length > 0) this.written.note('profile', isFormer);
    await this.updateUserStorage(fields);
  }

  private async keep(user: User): Promise<User> {
    await this.storage.set('user', user);
    this.tell(user);
    return user;
  }

  private tell(user: User): void {
    void this.storage.set('userPJ', isCompany(user));
    // A customer without push messages is signed in all the same.
    this.registerNotificationId().catch(logFailure('Push registration'));
    this.storedUser.next(user);
  }

  // No screen calls what follows: the news of a sign-out, which `logout` tells and nothing hears, and other ways to
  // what the phone keeps.

  private readonly logOut = new BehaviorSubject(false);
  /** True from a sign-out until the app has started anew. */
  readonly logOut$ = this.logOut.asObservable();

  evtLogout(): void {
    this.logOut.next(true);
  }

  getUser(): Promise<User | null> {
    return this.getCurrentUser();
  }

  removeStorageSocinda(): void {
    void this.storage.remove('socinda');
  }

  getStorageFirstLogin(): Promise<boolean | null> {
    return this.storage.get('firstLogin');
  }

  removeStorageFirstLogin(): void {
    void this.storage.remove('firstLogin');
  }

  setUserExternalProfileStorage(profile: ExternalSaleProfile): void {
    void this.storage.set('externalProfile', profile);
    this.storedProfile.next(storedRecordOf<ExternalSaleProfile>(profile, profileFields));
  }

  removeUserExternalProfileStorage(): void {
    void this.storage.remove('externalProfile');
    this.storedProfile.next(null);
  }

  /** The credit of the company in `getCustomerStorage`, at the branch that it buys from. */
  async getBalanceStorage(): Promise<CreditLimit | null> {
    return storedRecordOf<CreditLimit>(await this.storage.get('balance'), creditFields);
  }
}

/** The signed-in user as the phone's store holds him. */
function userIn(stored: unknown): User | null {
  return storedRecordOf<User>(stored, 'id', ({ token }) => !!token, userFields);
}

/** Undefined when the server explains its refusal: the registration page shows that beside the form. */
function registrationFailureText(failure: HttpFailure): string | undefined {
  if (isAnswerLost(failure)) {
    return 'Não sabemos se o cadastro foi feito. Toque em "Cadastrar" para conferir.';
  }
  return errorLines(failure).length === 0 ? somethingWentWrong : undefined;
}

function isCompany(profile: User): boolean {
  return !!profile.company?.cnpj;
}
