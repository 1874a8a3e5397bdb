import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf } from '../shell/core/records-of';

interface PostalCodePlace {
  logradouro?: string;
  bairro?: string;
  localidade?: string;
  uf?: string;
  cep?: string;
  /** There is no such postal code. */
  erro?: boolean;
}

/** Asks an outside service, which never sees the customer's token. */
@Injectable({ providedIn: 'root' })
export class ViaCepService {
  constructor(private readonly http: HttpService) {}

  async getCep(cep: string): Promise<PostalCodePlace> {
    return recordOf<PostalCodePlace>(
      await this.http.get(`${settings.postalCodeUrl}/ws/${pathSegment(cep)}/json/`),
      {
        texts: ['logradouro', 'bairro', 'localidade', 'uf', 'cep'],
      },
    );
  }
}
