import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { ResponseCacheService } from '../device/response-cache.service';
import { innerRecordsOf, recordsOf, resultsOf } from '../shell/core/records-of';
import type { CashbackToken } from './cashback.model';

/** A line of the older statement. */
interface StatementEntry {
  transactionType?: string;
  transactionDate?: string | null;
  generationDate?: string | null;
  creditLiberationDate?: string | null;
  /** Added by the app. */
  positive: boolean;
}

interface MonthlyStatement {
  /** Newest first; `date` is "2026-03" and `month` "03". */
  transactionsGroup: { month: string; date: string; transactions: StatementEntry[] }[];
  /** When the last credit is released. */
  lastDataTransactionBlocked?: Date;
}

interface CashbackCampaign {
  products?: object[];
}

const url = settings.apiCashbackUrl;

/** No screen asks it yet: the wallet server's older addresses. `QrService` gives what is shown, never out of date. */
@Injectable({ providedIn: 'root' })
export class CashbackService {
  constructor(
    private readonly http: HttpService,
    private readonly cache: ResponseCacheService,
  ) {}

  getToken(): Promise<CashbackToken> {
    return this.http.get(`${url}/user/token/`);
  }

  getBalance(): Promise<unknown> {
    return this.cached('balance', () => this.http.get(`${url}/user/balance/`), 10);
  }

  async getTransactions(): Promise<StatementEntry[]> {
    return recordsOf<StatementEntry>(await orNothing(this.http.get(`${url}/user/extract/`))).map((entry) => ({
      ...entry,
      positive: ['Credit', 'Blocked', 'Cancelled'].includes(entry.transactionType ?? ''),
    }));
  }

  getTransactionsGroupByDay(): Promise<MonthlyStatement> {
    return this.cached('transaction-grouped', async () => byMonth(await this.getTransactions()), 2);
  }

  getCampaigns(cnpj = ''): Promise<CashbackCampaign[]> {
    const read = async () =>
      recordsOf<CashbackCampaign>(
        await orNothing(this.http.get(`${url}/campaigns/`, cnpj ? { cnpj } : undefined)),
      );
    return this.cached(`campaigns${cnpj}`, read, 300);
  }

  getStoreCampaign(id: number | string): Promise<unknown> {
    return this.http.get(`${url}/campaigns/${pathSegment(id)}/stores`);
  }

  async getProductCampaign(cnpj = ''): Promise<{ campaign: CashbackCampaign }[]> {
    return (await this.getCampaigns(cnpj)).flatMap((campaign) =>
      innerRecordsOf(campaign.products).map((product) => ({ ...product, campaign })),
    );
  }

  getPassword(): Promise<unknown> {
    return this.cached('password', () => this.http.get(`${url}/user/password/`));
  }

  async getBanners(): Promise<object[]> {
    const answer = await this.http.get(`${settings.apiUrl}/v2/cashback-banners/`);
    return resultsOf(answer);
  }

  private async cached<T>(key: string, read: () => Promise<T>, seconds = 60): Promise<T> {
    const known = this.cache.get<T>(key);
    if (known !== undefined) return known;
    const answer = await read();
    this.cache.set(key, answer, seconds, 'cashback');
    return answer;
  }
}

function byMonth(entries: StatementEntry[]): MonthlyStatement {
  const dateOf = (entry: StatementEntry) => entry.transactionDate ?? entry.generationDate ?? '';
  const timeOf = (date?: string | null) => Date.parse(date ?? '') || 0;
  const sorted = [...entries].sort((one, other) => timeOf(dateOf(other)) - timeOf(dateOf(one)));
  const months = [...new Set(sorted.map((entry) => dateOf(entry).slice(0, 7)))];
  const lastRelease = Math.max(0, ...entries.map((entry) => timeOf(entry.creditLiberationDate)));
  return {
    transactionsGroup: months.map((date) => ({
      month: date.slice(5),
      date,
      transactions: sorted.filter((entry) => dateOf(entry).slice(0, 7) === date),
    })),
    lastDataTransactionBlocked: lastRelease ? new Date(lastRelease) : undefined,
  };
}
