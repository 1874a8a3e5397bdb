import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { recordOf } from '../shell/core/records-of';

/** A company as the state's register knows it. */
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

/** Looks companies up in the state's register. */
@Injectable({ providedIn: 'root' })
export class CnpjCompanyService {
  constructor(private readonly http: HttpService) {}

  /** Takes the fourteen digits of a CNPJ. */
  async get(cnpj: string): Promise<RegisteredCompany> {
    return recordOf<RegisteredCompany>(await this.http.get(`${settings.apiUrl}/receita-federal/${cnpj}`));
  }
}
