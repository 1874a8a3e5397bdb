/*
 * Reads a salesperson's customers from the accounts API, and their credit and open titles from the
 * gateway API. Each method builds an address, awaits the answer and passes it through a helper
 * with a description of the expected fields, so callers get typed records instead of the raw
 * answer.
 */
import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { creditOf, customerFields } from '../account/user-fields';
import type { CreditLimit, SellerCustomer } from '../account/user.model';
import { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type { FinancialTitle } from './partner.model';

/**
 * Has no slash at its end: the calls add their own, before and after the key.
 */
const customers = `${settings.apiUrl}/api/accounts/customers`;
const gateway = `${settings.apiUrl}/api/gateway/boleto`;

/** Credit is looked up at this branch, whatever store the user is in. */
const branch = 116;

/**
 * Shared by the four inner records of a title that are described by a name alone.
 */
const named: Fields<{ name: string }> = { texts: ['name'] };

/** The credit and the debts of a salesperson's customers. It keeps nothing. */
@Injectable({ providedIn: 'root' })
export class HistoryPaymentService {
  constructor(private readonly http: HttpService) {}

  async getConsultListClient(): Promise<SellerCustomer[]> {
    return recordsOf<SellerCustomer>(await orNothing(this.http.get(`${customers}/`)), 'id', customerFields);
  }

  /** The server knows a customer by his id and by his code in the back office. */
  async getDetailClient(key: number | string): Promise<SellerCustomer> {
    // Not wrapped in `orNothing` as the other reads are: a request that fails rejects here and
    // reaches the caller.
    return recordOf<SellerCustomer>(
      await this.http.get(`${customers}/${pathSegment(key)}/`),
      'external_id',
      customerFields,
    );
  }

  async getBalanceClient(externalId: string): Promise<CreditLimit> {
    // The id goes into a query, so it has to be encoded: "12&3" becomes "12%263", where a bare "&"
    // would end the value after "12".
    const query = `bxcore_id=${encodeURIComponent(externalId)}&filial_id=${branch}`;
    return creditOf(await orNothing(this.http.get(`${gateway}/user_balance/?${query}`)));
  }

  async getListExtracts(externalId: string): Promise<FinancialTitle[]> {
    const url = `${gateway}/user_financial_security/${pathSegment(externalId)}/`;
    return recordsOf<FinancialTitle>(await orNothing(this.http.get(url)), {
      texts: ['financial_security_number'],
      numbers: ['financial_security_value', 'open_value', 'interest', 'amount_paid'],
      dates: ['issuance_date', 'due_date'],
      records: {
        collector_agent: named,
        status: { texts: ['description'], numbers: ['status'] },
        seller: named,
        company: named,
        filial: named,
      },
    });
  }
}
