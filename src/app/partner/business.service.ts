import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { Choice } from '../account/user.model';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf, recordsOf } from '../shell/core/records-of';
import type { BusinessProfile } from './partner.model';

const profiles = `${settings.apiUrl}/customer/b2b-profile/`;

/** The businesses that a customer buys for. */
@Injectable({ providedIn: 'root' })
export class BusinessService {
  constructor(private readonly http: HttpService) {}

  /** The lines of business to choose from. */
  async getCustomerCoreBusiness(): Promise<Choice[]> {
    const answer = await this.http.get(`${settings.apiUrl}/customer/b2b-core-business`);
    return recordsOf<Choice>(answer, 'id', 'name');
  }

  async getB2bProfile(): Promise<BusinessProfile[]> {
    const { results } = recordOf<{ results: unknown }>(await this.http.get(profiles));
    return recordsOf<BusinessProfile>(results, 'id', {
      texts: ['fantasy_name'],
      records: { segment: { texts: ['name'] }, rca_user: { texts: ['rca_code'] } },
    });
  }

  /** `segment` is the id of a line of business; `rca_user` a salesperson's code, or empty. */
  createB2bProfile(body: { fantasy_name: string; segment: string; rca_user: string }): Promise<unknown> {
    return this.http.post(profiles, body);
  }

  async deleteB2bProfile(id: number): Promise<void> {
    await this.http.delete(`${profiles}${pathSegment(id)}/`);
  }
}
