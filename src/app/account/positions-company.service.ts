/*
 * Asks the `/positions` endpoint under the configured API address and passes the answer through
 * `recordsOf` with the keys `id` and `name`; it keeps no copy itself.
 */
import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { recordsOf } from '../shell/core/records-of';
import type { Choice } from './user.model';

/** The positions that a contact can hold in his company. */
@Injectable({ providedIn: 'root' })
export class PositionsCompanyService {
  constructor(private readonly http: HttpService) {}

  async get(): Promise<Choice[]> {
    return recordsOf<Choice>(await this.http.get(`${settings.apiUrl}/positions`), 'id', 'name');
  }
}
