import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { recordOf, recordsOf } from '../shell/core/records-of';
import type { CashbackBalance, CashbackToken, CashbackTransaction } from './cashback.model';

const url = settings.apiCashbackUrl;

/** The customer's wallet as it is right now. */
@Injectable({ providedIn: 'root' })
export class QrService {
  constructor(private readonly http: HttpService) {}

  async getToken(): Promise<CashbackToken> {
    return recordOf<CashbackToken>(await this.http.get(`${url}/user/token/`), 'token');
  }

  async getBalance(): Promise<CashbackBalance> {
    return returned(await this.http.get(`${url}/qrs/cashback/balance/sync`));
  }

  async getTransactions(page = 1): Promise<CashbackTransaction[]> {
    const answer = await this.http.get(`${url}/qrs/cashback/extract/sync?page=${page}&totalpage=-1`);
    return recordsOf(returned<{ registros: unknown }>(answer).registros);
  }
}

function returned<T extends object>(answer: unknown): T {
  return recordOf<T>(recordOf<{ retorno: unknown }>(answer).retorno);
}
