import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { recordOf, recordsOf } from '../shell/core/records-of';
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

  async getBalance(): Promise<CashbackBalance> {
    return returned<CashbackBalance>(await this.http.get(`${url}/qrs/cashback/balance/sync`), {
      texts: ['usuario', 'disponibilizaEm', 'expiraEm'],
      numbers: ['valorDisponivel', 'valorDisponibilizar', 'valorExpirar'],
    });
  }

  async getTransactions(page = 1): Promise<CashbackTransaction[]> {
    const answer = await this.http.get(`${url}/qrs/cashback/extract/sync?page=${page}&totalpage=-1`);
    return recordsOf<CashbackTransaction>(returned<{ registros: unknown }>(answer).registros, {
      texts: ['dataCriacao', 'dataHoraCriacao', 'dataDisponibilizacao', 'dataExpiracao', 'descricao'],
      numbers: ['valor', 'saldo'],
      records: {
        associado: { texts: ['nome'] },
        documentoFiscal: { texts: ['numeroIdentificacao'] },
        campanhaCashback: { texts: ['tipo', 'justificativa'] },
      },
      lists: {
        debitos: {
          texts: ['codigoControle', 'dataHora'],
          numbers: ['valor'],
          flags: ['cancelado'],
          records: { associado: { texts: ['nome'] } },
        },
      },
    });
  }
}

function returned<T extends object>(answer: unknown, fields: Fields<T> = {}): T {
  return recordOf<T>(recordOf<{ retorno: unknown }>(answer).retorno, fields);
}
