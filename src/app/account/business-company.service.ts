import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { recordsOf } from '../shell/core/records-of';
import type { Choice } from './user.model';

/** The lines of business that a company chooses from. */
@Injectable({ providedIn: 'root' })
export class BusinessCompanyService {
  constructor(private readonly http: HttpService) {}

  async get(): Promise<Choice[]> {
    return recordsOf<Choice>(await this.http.get(`${settings.apiUrl}/core-business`), 'id', 'name');
  }
}
