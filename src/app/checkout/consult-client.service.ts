import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf } from '../shell/core/records-of';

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
    return recordOf<KnownClient>(await this.http.get(url), { textsOrNumbers: ['ddd', 'phone'] });
  }
}
