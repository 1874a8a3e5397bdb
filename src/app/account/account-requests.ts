import { settings } from '../../settings/settings';
import type { Headers, TransportResponse } from '../device/http-transport.service';
import type { State } from '../location/location.model';
import type { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf, recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import { creditOf, customerFields, isInSales, profileFields } from './user-fields';
import type { CreditLimit, ExternalSaleProfile, PaymentDeadline, SellerCustomer } from './user.model';

const api = settings.apiUrl;
const deadlineFields: Fields<PaymentDeadline> = { texts: ['descricao'] };

/** The requests about an account whose answers the phone doesn't keep. Screens call them through `UserService`. */
export abstract class AccountRequests {
  constructor(protected readonly http: HttpService) {}

  /** Fails when nobody is signed in. */
  protected abstract tokenHeader(): Promise<Headers>;

  /** What the user is in the sales system by his own record. */
  protected abstract ownSaleProfile(): Promise<ExternalSaleProfile | null>;

  // Password, phone and account

  requestPhoneVerification(): Promise<unknown> {
    return this.http.post(`${api}/auth/phone/send/`);
  }

  resetPassword(
    body: { by_phone: 0 | 1 } & ({ cpf_or_cnpj: string } | { email: string } | { phone: string }),
  ): Promise<unknown> {
    return this.http.post(`${api}/auth/password/reset`, body);
  }

  /** Answers the account of a CPF or CNPJ, and fails when there is none. */
  async validateCpfOrCnpjExistem(document: string): Promise<{ email?: string }> {
    const answer = await this.http.get(`${api}/auth/user_exist/?cpf_or_cnpj=${document}`);
    const account = foundRecordOf<{ email?: string }>(answer, { texts: ['email'] });
    if (!account) throw new Error('Nobody has this document');
    return account;
  }

  /** The states in which a company can have its seat. */
  async getStates(): Promise<State[]> {
    return recordsOf<State>(await this.http.get(`${api}/locations/state/`), 'uf', 'name');
  }

  // Salespeople, their customers and the credit of these

  /** Null for who is nothing in the sales system. `typeOfSale` 0 also tells the salesperson's distribution centres. */
  getExternalProfile(typeOfSale: 0 | 1 = 1): Promise<ExternalSaleProfile | null> {
    return this.readExternalProfile(`?type_of_sale=${typeOfSale}`, typeOfSale === 0);
  }

  /** The same without a type of sale: so the profile tab asks for it. */
  getCustomerExternalProfile(): Promise<ExternalSaleProfile | null> {
    return this.readExternalProfile();
  }

  async getSellerCustomer(): Promise<SellerCustomer[]> {
    return recordsOf<SellerCustomer>(
      await orNothing(this.http.get(`${api}/api/accounts/customers/`)),
      customerFields,
    );
  }

  async getInfoCustomer(document: string): Promise<SellerCustomer> {
    return recordOf<SellerCustomer>(
      await this.http.get(`${api}/api/accounts/customers/${pathSegment(document)}/`),
      customerFields,
    );
  }

  async getUserBalance(branchCode: number | string, customerCode?: string | null): Promise<CreditLimit> {
    const customer = customerCode ? `&bxcore_id=${customerCode}` : '';
    const url = `${api}/api/gateway/boleto/user_balance/?filial_id=${branchCode}${customer}`;
    return creditOf(await orNothing(this.http.get(url, undefined, await this.tokenHeader())));
  }

  /** Whether a customer may buy by bank slip at all. */
  hasBalance(balance?: CreditLimit | null): balance is CreditLimit {
    return !!balance && balance.user_active !== false;
  }

  async getSalesForceDeadlines(branchCode: number | string, lines: number[]): Promise<PaymentDeadline[]> {
    const url = `${api}/voderozoze/payment/${branchCode}/deadlines/`;
    return recordsOf<PaymentDeadline>(
      await this.http.ask(url, { lines }, await this.tokenHeader()),
      'id',
      deadlineFields,
    );
  }

  // Gifts of an employee

  /** No screen reads the answer. */
  getCollaborator(cpf: string): Promise<unknown> {
    return this.http.get(`${api}/operation-christmas/employee/${cpf.replace(/\D/g, '')}`);
  }

  /** A server may know somebody under one type of sale only. That the other one has no word of him says nothing. */
  private async readExternalProfile(query = '', tellsCentres = false): Promise<ExternalSaleProfile | null> {
    const answer = await orNothing(this.http.get(`${api}/api/accounts/external-profile/${query}`));
    const told = foundRecordOf<ExternalSaleProfile>(answer, profileFields);
    if (tellsCentres && isInSales(told)) return told;
    const profile = isInSales(told) ? told : await this.ownSaleProfile();
    if (!profile?.seller || profile.seller.market_list?.length) return profile;
    // Other answers may list no centres for somebody who has some.
    return { ...profile, seller: { ...profile.seller, market_list: undefined } };
  }

  // No screen calls what follows: the user's picture, the end of his account at once, terms of payment, gifts.

  uploadImageUser(form: { profile_image: Blob }): Promise<unknown> {
    return this.http.postForm(`${api}/auth/me/profile-image`, form);
  }

  async deleteAccount(): Promise<TransportResponse> {
    return this.http.delete(`${api}/auth/delete-account/`, {}, await this.tokenHeader());
  }

  async getUserDeadlines(code: number | string): Promise<PaymentDeadline[]> {
    const url = `${api}/voderozoze/payment/${code}/newdeadlines/`;
    return recordsOf<PaymentDeadline>(
      await this.http.get(url, undefined, await this.tokenHeader()),
      'id',
      deadlineFields,
    );
  }

  chesterRecieved(body: unknown): Promise<unknown> {
    return this.http.post(`${api}/operation-christmas/employee/recieved`, body);
  }

  getDeliveryoptions(): Promise<unknown> {
    return this.http.get(`${api}/deliveryoptions`);
  }
}
