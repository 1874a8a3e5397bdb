import { Injectable, signal } from '@angular/core';
import { settings } from '../../settings/settings';
import type { Choice } from '../account/user.model';
import { HttpService } from '../shell/core/http.service';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { NewerWrites } from '../shell/core/newer-writes';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { recordsOf, resultsOf } from '../shell/core/records-of';
import { untilAdded } from '../shell/core/until-added';
import type { BusinessProfile } from './partner.model';

const profiles = `${settings.apiUrl}/customer/b2b-profile/`;

/** The businesses that a customer buys for. */
@Injectable({ providedIn: 'root' })
export class BusinessService {
  private readonly writes = signal(0);
  /** Grows whenever the server's list may have changed, so that a page which shows it reads it again. */
  readonly changes = this.writes.asReadonly();
  private readonly written = new NewerWrites<BusinessProfile[]>();

  constructor(private readonly http: HttpService) {}

  /** The lines of business to choose from. */
  async getCustomerCoreBusiness(): Promise<Choice[]> {
    const answer = await this.http.get(`${settings.apiUrl}/customer/b2b-core-business`);
    return recordsOf<Choice>(answer, 'id', 'name');
  }

  getB2bProfile(): Promise<BusinessProfile[]> {
    return this.written.read(async () =>
      resultsOf<BusinessProfile>(await orNothing(this.http.get(profiles)), 'id', {
        texts: ['fantasy_name'],
        records: { segment: { texts: ['name'] }, rca_user: { texts: ['rca_code'] } },
      }),
    );
  }

  /** `segment` is the id of a line of business; `rca_user` a salesperson's code, or empty. */
  async createB2bProfile(body: { fantasy_name: string; segment: string; rca_user: string }): Promise<void> {
    // The server may keep the name in capitals.
    const name = body.fantasy_name.trim().toUpperCase();
    const isIt = ({ fantasy_name }: BusinessProfile) => fantasy_name.trim().toUpperCase() === name;
    const find = async () => (await this.getB2bProfile()).filter(isIt);
    await this.change(untilAdded(() => this.http.post(profiles, body), find));
    this.written.note('list', (businesses) => !businesses.some(isIt));
  }

  async deleteB2bProfile(id: number): Promise<void> {
    await this.change(this.http.delete(`${profiles}${pathSegment(id)}/`));
    this.written.note('list', (businesses) => businesses.some((business) => business.id === id));
  }

  private async change(write: Promise<unknown>): Promise<void> {
    try {
      await write;
    } catch (reason) {
      // Without an answer the server may have changed its list all the same.
      if (isAnswerLost(reason)) this.countWrite();
      throw reason;
    }
    this.countWrite();
  }

  private countWrite(): void {
    this.writes.update((count) => count + 1);
  }
}
