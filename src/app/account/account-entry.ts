import { settings } from '../../settings/settings';
import { sleep } from '../device/sleep';
import { failureOf } from '../shell/core/http-failure';
import type { HttpService } from '../shell/core/http.service';
import { isRefusal } from '../shell/core/is-refusal';
import { aMoment } from '../shell/core/look-twice';
import { recordOf } from '../shell/core/records-of';
import { isRecord } from '../shell/core/settled';
import { untilKnown } from '../shell/core/until-known';
import { authorization } from './authorization';
import { userFields } from './user-fields';
import type { Credentials, User } from './user.model';

/** Names no token: the server would judge that of a customer who is signed in before the password. */
const headers = { 'Content-Type': 'application/json; charset=utf-8' };
/** In milliseconds. Servers lock an account after a few wrong passwords, so one that may be wrong is tried rarely. */
const betweenSignIns = 20_000;

/** The two ways into an account on the server: its password, or a registration. */
export class AccountEntry {
  constructor(private readonly http: HttpService) {}

  async signIn({ email, password }: Credentials): Promise<User> {
    const answer = await this.http.post(`${settings.apiUrl}/auth/login`, { password, email }, headers);
    const { auth_token: token } = recordOf<{ auth_token: string }>(answer, ({ auth_token }) => !!auth_token);
    const profile = await this.readProfile(token);
    return { ...profile, token, userId: profile.id };
  }

  /**
   * Opens an account and signs in to it. When the server refuses the form, the account may be open already, from this
   * tap or an earlier one: then the customer gets in with his document and the password that he chose. By the e-mail
   * address he might get into somebody else's. `isAsTyped` is false where his account holds something else than the form.
   */
  async register(
    form: object,
    document: string,
    credentials: Credentials,
  ): Promise<{ account: User; isAsTyped: boolean }> {
    let isNew = false;
    const open = async () => {
      await this.http.post(`${settings.apiUrl}/auth/register`, form);
      isNew = true;
      const signIn = () => this.signIn(credentials);
      // The sign-in may hear of a new account a moment later.
      return signIn().catch(() => sleep(aMoment).then(signIn));
    };
    const look = () => this.find({ email: document, password: credentials.password });
    const account = await untilKnown(open, look, betweenSignIns);
    return { account, isAsTyped: isNew || holds(account, form) };
  }

  /**
   * Answers who has signed in with the new password, where no answer to its change comes. A refusal counts, since it
   * mostly tells of a mistyped present password: trying the new one then might lock the account.
   */
  changePassword(
    body: { current_password: string; new_password: string },
    { email }: User,
  ): Promise<User | null> {
    let isRefused = false;
    const change = async () => {
      try {
        await this.http.post(`${settings.apiUrl}/auth/password/`, body);
      } catch (reason) {
        isRefused = isRefusal(reason);
        throw reason;
      }
      return null;
    };
    const look = async () => (isRefused ? undefined : this.find({ email, password: body.new_password }));
    return untilKnown<User | null>(change, look, betweenSignIns);
  }

  async readProfile(token: string): Promise<User> {
    const answer = await this.http.get(`${settings.apiUrl}/auth/me`, undefined, authorization(token));
    return recordOf<User>(answer, 'id', userFields);
  }

  /** Undefined where these credentials open no account. */
  private async find(credentials: Credentials): Promise<User | undefined> {
    try {
      return await this.signIn(credentials);
    } catch (reason) {
      // Any refusal counts, also that of somebody who has tried too often.
      const { status } = failureOf(reason);
      if (status >= 400 && status < 500) return undefined;
      throw reason;
    }
  }
}

export function isSignInRefused(reason: unknown): boolean {
  const { status } = failureOf(reason);
  return status === 400 || status === 401;
}

/** Whether an account holds the texts of a form, as far as it tells them. Capitals and punctuation don't count. */
function holds(account: object, form: object): boolean {
  const letters = (text: string) => text.toLowerCase().replace(/[^\p{L}\d]/gu, '');
  return Object.entries(form).every(([name, typed]: [string, unknown]) => {
    const held: unknown = Reflect.get(account, name);
    if (isRecord(typed) && isRecord(held)) return holds(held, typed);
    return typeof typed !== 'string' || typeof held !== 'string' || letters(typed) === letters(held);
  });
}
