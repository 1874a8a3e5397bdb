import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { CreditLimit, SellerCustomer } from '../account/user.model';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf, recordsOf } from '../shell/core/records-of';
import type { FinancialTitle } from './partner.model';

const customers = `${settings.apiUrl}/api/accounts/customers`;
const gateway = `${settings.apiUrl}/api/gateway/boleto`;

/** Credit is looked up at this branch, whatever store the user is in. */
const branch = 116;

/** The credit and the debts of a salesperson's customers. It keeps nothing. */
@Injectable({ providedIn: 'root' })
export class HistoryPaymentService {
  constructor(private readonly http: HttpService) {}

  async getConsultListClient(): Promise<SellerCustomer[]> {
    return recordsOf<SellerCustomer>(await this.http.get(`${customers}/`), 'id');
  }

  /** The server knows a customer by his id and by his code in the back office. */
  async getDetailClient(key: number | string): Promise<SellerCustomer> {
    return recordOf<SellerCustomer>(await this.http.get(`${customers}/${pathSegment(key)}/`), 'external_id');
  }

  async getBalanceClient(externalId: string): Promise<CreditLimit> {
    const query = `bxcore_id=${encodeURIComponent(externalId)}&filial_id=${branch}`;
    return recordOf<CreditLimit>(await this.http.get(`${gateway}/user_balance/?${query}`));
  }

  async getListExtracts(externalId: string): Promise<FinancialTitle[]> {
    const url = `${gateway}/user_financial_security/${pathSegment(externalId)}/`;
    return recordsOf<FinancialTitle>(await this.http.get(url));
  }
}
