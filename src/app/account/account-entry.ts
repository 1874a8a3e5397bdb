import { settings } from '../../settings/settings';
import { failureOf, type HttpFailure } from '../shell/core/http-failure';
import type { HttpService } from '../shell/core/http.service';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { recordOf } from '../shell/core/records-of';
import { authorization } from './authorization';
import { userFields } from './user-fields';
import type { Credentials, User } from './user.model';

/** A registration that was sent, while nobody has signed in with its account yet. */
interface PendingRegistration {
  /** E-mail and password, as one text. */
  credentials: string;
  /** Each different form that was sent with them, as text. The account holds one of these. */
  forms: Set<string>;
}

/** The two ways into an account on the server: its password, or a registration. */
export class AccountEntry {
  private pending?: PendingRegistration;

  constructor(private readonly http: HttpService) {}

  /** The account may hold an earlier form than the one that the customer has corrected and sent again. */
  get mayHoldEarlierForm(): boolean {
    return !!this.pending && this.pending.forms.size > 1;
  }

  async signIn({ email, password }: Credentials): Promise<User> {
    const answer = await this.http.post(`${settings.apiUrl}/auth/login`, { password, email });
    const { auth_token: token } = recordOf<{ auth_token: string }>(answer, ({ auth_token }) => !!auth_token);
    const profile = await this.readProfile(token);
    return { ...profile, token, userId: profile.id };
  }

  /**
   * Opens an account and signs in to it. When the answer to a registration got lost, its account may be open already:
   * the server then refuses the next try, and the customer gets in with the password that he chose.
   */
  async register(form: object, { email, password }: Credentials): Promise<User> {
    const credentials = JSON.stringify([email, password]);
    const sentForm = JSON.stringify(form);
    const former = this.pending;
    const isNextTry = former?.credentials === credentials;
    const current = { credentials, forms: new Set(isNextTry ? former.forms : []).add(sentForm) };
    this.pending = current;
    try {
      await this.http.post(`${settings.apiUrl}/auth/register`, form);
    } catch (reason) {
      const failure = failureOf(reason);
      if (isAnswerLost(failure)) throw failure;
      if (isNextTry) return this.signInAfterRefusal({ email, password }, failure);
      // The refused form has opened nothing. A former one, with another e-mail or password, still may have.
      if (this.pending === current) this.pending = former;
      throw failure;
    }
    current.forms = new Set([sentForm]);
    return this.signIn({ email, password });
  }

  /** The customer has signed in with the account that he registered. */
  completeRegistration(): void {
    this.pending = undefined;
  }

  async readProfile(token: string): Promise<User> {
    const answer = await this.http.get(`${settings.apiUrl}/auth/me`, undefined, authorization(token));
    return recordOf<User>(answer, 'id', userFields);
  }

  /** Without an account to sign in to, the customer reads why his registration was refused. */
  private async signInAfterRefusal(credentials: Credentials, refusal: HttpFailure): Promise<User> {
    try {
      return await this.signIn(credentials);
    } catch (reason) {
      throw isAnswerLost(reason) ? reason : refusal;
    }
  }
}
