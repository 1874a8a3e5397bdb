import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpFailure } from '../shell/core/http-failure';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf } from '../shell/core/records-of';

interface KnownClient {
  ddd?: string | number;
  phone?: string | number;
}

@Injectable({ providedIn: 'root' })
export class ConsultClientService {
  constructor(private readonly http: HttpService) {}

  /** Fails for somebody whom the group doesn't know. */
  async getConsultClient(document: string): Promise<KnownClient> {
    const url = `${settings.apiUrl}/api/accounts/customers/by-document/bxcore/resume/${pathSegment(document)}/`;
    const client = foundRecordOf<KnownClient>(await this.http.get(url), { textsOrNumbers: ['ddd', 'phone'] });
    // A server may say so without a refusal.
    if (!client) throw new HttpFailure(404);
    return client;
  }
}
