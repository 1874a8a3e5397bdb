import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import type { Choice } from './user.model';

/** What a company's contact may be there. */
@Injectable({ providedIn: 'root' })
export class PositionsCompanyService {
  constructor(private readonly http: HttpService) {}

  get(): Promise<Choice[]> {
    return this.http.get(`${settings.apiUrl}/positions`);
  }
}
