import { Injectable } from '@angular/core';
import { settings } from '../../../settings/settings';
import { HttpService } from '../../shell/core/http.service';
import { innerRecordsOf, recordOf } from '../../shell/core/records-of';
import { drawAddresses } from '../draw-addresses';
import type { Acceptance, DrawCampaign, LuckyNumberPage, VoucherPage } from '../draw.model';
import { luckyNumberPageOf } from '../lucky-number-page-of';

/** The birthday programme: its regulation, and the customer's lucky numbers and vouchers. */
@Injectable({ providedIn: 'root' })
export class BirthDayVendaroService {
  constructor(private readonly http: HttpService) {}

  /** Fails when there is no campaign. Any answer means that there is one. */
  verifyCampaignActive(): Promise<Partial<DrawCampaign> | null> {
    return this.http.get(`${drawAddresses.campaign}?enabled=true`);
  }

  /** For a signed-in customer only. */
  async registerUser(): Promise<void> {
    await this.http.post(drawAddresses.postRegister);
  }

  /** Pages count from 1. */
  async listNumbersLooks(pag: number): Promise<LuckyNumberPage> {
    return luckyNumberPageOf(await this.http.post(drawAddresses.postCoupons, { pag }));
  }

  /** Pages count from 0. */
  async listVoucher(page: number): Promise<VoucherPage> {
    const answer = recordOf<VoucherPage>(
      await this.http.get(`${settings.apiCashbackUrl}/purchase-ticket/?page=${page}`),
    );
    return { ...answer, count: Number(answer.count) || 0, results: innerRecordsOf(answer.results) };
  }

  async verifyRegulament(): Promise<Acceptance> {
    return recordOf<Acceptance>(await this.http.get(drawAddresses.terms));
  }

  async acceptedRegulament(terms_accepted: boolean): Promise<void> {
    await this.http.post(drawAddresses.terms, { terms_accepted });
  }
}
