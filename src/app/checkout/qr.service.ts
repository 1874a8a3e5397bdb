import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { foundRecordOf, recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type { CashbackBalance, CashbackToken, CashbackTransaction } from './cashback.model';

const url = settings.apiCashbackUrl;

/** The customer's wallet as it is right now. */
@Injectable({ providedIn: 'root' })
export class QrService {
  constructor(private readonly http: HttpService) {}

  async getToken(): Promise<CashbackToken> {
    return recordOf<CashbackToken>(await this.http.get(`${url}/user/token/`), 'token', { texts: ['token'] });
  }

  /** Of who has never had money back, the server may know nothing, or no amount. */
  async getBalance(): Promise<Partial<CashbackBalance>> {
    const answer = await orNothing(this.http.get(`${url}/qrs/cashback/balance/sync`));
    const balance = returned<Partial<CashbackBalance>>(answer, {
      texts: ['usuario', 'disponibilizaEm', 'expiraEm'],
      numbers: ['valorDisponivel', 'valorDisponibilizar', 'valorExpirar'],
    });
    return balance && balance.valorDisponivel !== null ? balance : { ...balance, valorDisponivel: 0 };
  }

  async getTransactions(page = 1): Promise<CashbackTransaction[]> {
    const asking = this.http.get(`${url}/qrs/cashback/extract/sync?page=${page}&totalpage=-1`);
    const statement = returned<{ registros: unknown }>(await orNothing(asking));
    if (!statement) return [];
    return recordsOf<CashbackTransaction>(statement.registros, {
      texts: ['descricao'],
      numbers: ['valor', 'saldo'],
      dates: ['dataCriacao', 'dataHoraCriacao', 'dataDisponibilizacao', 'dataExpiracao'],
      records: {
        associado: { texts: ['nome'] },
        documentoFiscal: { texts: ['numeroIdentificacao'] },
        campanhaCashback: { texts: ['tipo', 'justificativa'] },
      },
      lists: {
        debitos: {
          texts: ['codigoControle'],
          numbers: ['valor'],
          dates: ['dataHora'],
          flags: ['cancelado'],
          records: { associado: { texts: ['nome'] } },
        },
      },
    });
  }
}

function returned<T extends object>(answer: unknown, fields: Fields<T> = {}): T | null {
  const wrapped = foundRecordOf<{ retorno: unknown }>(answer);
  return wrapped && foundRecordOf<T>(wrapped.retorno, fields);
}
