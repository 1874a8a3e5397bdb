import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { NewerWrites } from '../shell/core/newer-writes';
import { numberIn } from '../shell/core/number-in';
import { orNothing } from '../shell/core/or-nothing';
import { foundRecordOf, innerRecordsOf, recordsOf, resultsIn, saysNothing } from '../shell/core/records-of';
import { holds, untilHeld } from '../shell/core/until-held';
import type { PartnerBankAccount, PartnerSale, PartnerStatementEntry } from './partner.model';

const api = settings.apiUrl;

/** Asks the commerce server about the user's part in the partner programme. It keeps nothing. */
@Injectable({ providedIn: 'root' })
export class PartnerService {
  private readonly savedBank = new Subject<PartnerBankAccount>();
  /** The account that the server holds after each save. */
  readonly savedBank$ = this.savedBank.asObservable();
  private readonly written = new NewerWrites<Partial<PartnerBankAccount>>();

  constructor(private readonly http: HttpService) {}

  /** Asks to join the programme. */
  bankRegister(body: { register_seller: boolean; c2c_terms_accepted: boolean }): Promise<unknown> {
    return this.http.post(`${api}/auth/me/register_seller/`, body);
  }

  /** Empty for a partner who has named no account yet. */
  getBank(): Promise<Partial<PartnerBankAccount>> {
    return this.written.read(() => this.readBank());
  }

  async addBank({ bank_display, ...account }: PartnerBankAccount): Promise<void> {
    const save = () => this.http.post(`${api}/auth/me/bank`, account);
    await untilHeld(save, account, () => this.getBank());
    this.written.note('bank', (bank) => !holds(bank, account));
    this.savedBank.next({ ...account, bank_display });
  }

  /** Each name begins with the bank's code. */
  async listBank(): Promise<{ full_name: string }[]> {
    return recordsOf<{ full_name: string }>(await this.http.get(`${api}/brasilian-bank`), 'full_name');
  }

  /** Who has earned nothing yet may have no balance. An odd one is a failed read, not an empty wallet. */
  async balanceSeller(): Promise<{ balance: number }> {
    const answer = foundRecordOf<{ balance: unknown }>(
      await orNothing(this.http.get(`${api}/auth/me/c2c/balance/`)),
    );
    const balance = answer && !saysNothing(answer.balance) ? numberIn(answer.balance) : 0;
    if (!Number.isFinite(balance)) throw new Error('The server answered with no balance');
    return { balance };
  }

  async extractSeller(): Promise<PartnerStatementEntry[]> {
    const entries = recordsOf<PartnerStatementEntry>(
      await orNothing(this.http.get(`${api}/auth/me/c2c/extract/`)),
      {
        texts: ['date'],
        numbers: ['value'],
      },
    );
    return entries.map((entry) => ({
      ...entry,
      orders: innerRecordsOf(entry.orders, { texts: ['order_number', 'customer'], numbers: ['commission'] }),
    }));
  }

  /** The partner's own sales, which come as a list or as a page. `next` is the address of a further page. */
  async historySeller(next?: string): Promise<PartnerSale[]> {
    const answer = await orNothing(this.http.get(next ?? `${api}/v3/accounts/orders/?only_c2c=true`));
    return recordsOf(Array.isArray(answer) ? answer : resultsIn(answer), {
      texts: [
        'order_number',
        'c2c_customer_name',
        'c2c_customer_company_name',
        'market_name',
        'status_display',
      ],
      numbers: ['commission_total', 'total_price'],
      dates: ['ordered_at'],
    });
  }

  private async readBank(): Promise<Partial<PartnerBankAccount>> {
    const answer = await orNothing(this.http.get(`${api}/auth/me/bank`));
    const account = foundRecordOf<PartnerBankAccount>(answer, {
      texts: ['bank', 'bank_display', 'bank_account_type', 'bank_agency', 'bank_account', 'bank_variation'],
    });
    return account ?? {};
  }

  // No screen calls what follows: the partner's orders, which `historySeller` reads.

  getUrlC2C(): Promise<unknown> {
    return this.http.get(`${api}/auth/me/orders/c2c`);
  }
}
