import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { recordOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';

/** A company as the federal register knows it. */
export interface RegisteredCompany {
  fantasia?: string;
  nome?: string;
  complemento?: string;
  cep?: string;
  telefone?: string;
  logradouro?: string;
  numero?: string;
  bairro?: string;
  municipio?: string;
  uf?: string;
  atividade_principal?: { text: string }[];
}

const fields: Fields<RegisteredCompany> = {
  texts: [
    'fantasia',
    'nome',
    'complemento',
    'cep',
    'telefone',
    'logradouro',
    'numero',
    'bairro',
    'municipio',
    'uf',
  ],
  lists: { atividade_principal: { texts: ['text'] } },
};

/** Looks companies up in the federal register. */
@Injectable({ providedIn: 'root' })
export class CnpjCompanyService {
  constructor(private readonly http: HttpService) {}

  /** Takes the fourteen digits of a CNPJ. */
  async get(cnpj: string): Promise<RegisteredCompany> {
    return recordOf<RegisteredCompany>(
      await this.http.get(`${settings.apiUrl}/receita-federal/${cnpj}`),
      fields,
    );
  }
}
