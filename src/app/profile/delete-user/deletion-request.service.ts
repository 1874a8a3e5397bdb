import { Injectable } from '@angular/core';
import { settings } from '../../../settings/settings';
import { HttpService } from '../../shell/core/http.service';

export interface DeletionRequest {
  name: string;
  /** A CPF or a CNPJ, with its marks. */
  cpf: string;
  email: string;
  description: string;
}

/** Asks the group to delete an account. Somebody reads the request later; until then the account can be used. */
@Injectable({ providedIn: 'root' })
export class DeletionRequestService {
  constructor(private readonly http: HttpService) {}

  async send({ name, cpf, email, description }: DeletionRequest): Promise<void> {
    await this.http.postForm(`${settings.apiUrl}/v2/block-user/`, { name, cpf, email, description });
  }
}
