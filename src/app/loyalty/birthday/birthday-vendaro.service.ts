import { Injectable } from '@angular/core';
import { settings } from '../../../settings/settings';
import { HttpService } from '../../shell/core/http.service';
import { orNothing } from '../../shell/core/or-nothing';
import { foundRecordOf, innerRecordsOf, storedRecordOf } from '../../shell/core/records-of';
import type { Fields } from '../../shell/core/settled';
import { untilHeld } from '../../shell/core/until-held';
import { drawAddresses } from '../draw-addresses';
import type { Acceptance, DrawCampaign, LuckyNumberPage, PurchaseTicket, VoucherPage } from '../draw.model';
import { luckyNumberPageOf } from '../lucky-number-page-of';

const ticket: Fields<PurchaseTicket> = {
  texts: ['nome', 'situacao'],
  numbers: ['valor'],
  dates: ['dataRegistro'],
  textsOrNumbers: ['codAutorizacao'],
};

/** The birthday programme: its regulation, and the customer's lucky numbers and vouchers. */
@Injectable({ providedIn: 'root' })
export class BirthDayVendaroService {
  constructor(private readonly http: HttpService) {}

  /** Fails when there is no campaign. Any answer means that there is one. */
  async verifyCampaignActive(): Promise<Partial<DrawCampaign> | null> {
    return storedRecordOf<Partial<DrawCampaign>>(
      await this.http.get(`${drawAddresses.campaign}?enabled=true`),
      { texts: ['image_background', 'image_award'], dates: ['start_date', 'end_date'] },
    );
  }

  /** For a signed-in customer only. */
  async registerUser(): Promise<void> {
    await this.http.post(drawAddresses.postRegister);
  }

  /** Pages count from 1. */
  async listNumbersLooks(pag: number): Promise<LuckyNumberPage> {
    return luckyNumberPageOf(await orNothing(this.http.ask(drawAddresses.postCoupons, { pag })));
  }

  /** Pages count from 0. */
  async listVoucher(page: number): Promise<VoucherPage> {
    const answer = foundRecordOf<VoucherPage>(
      await orNothing(this.http.get(`${settings.apiCashbackUrl}/purchase-ticket/?page=${page}`)),
    );
    return {
      count: Number(answer?.count) || 0,
      total_pages: Number(answer?.total_pages) || 0,
      results: innerRecordsOf(answer?.results, ticket),
    };
  }

  async verifyRegulament(): Promise<Acceptance> {
    const answer = await orNothing(this.http.get(drawAddresses.terms));
    return foundRecordOf<Acceptance>(answer, { flags: ['terms_accepted'] }) ?? { terms_accepted: false };
  }

  async acceptedRegulament(terms_accepted: boolean): Promise<void> {
    const accept = () => this.http.post(drawAddresses.terms, { terms_accepted });
    await untilHeld(accept, { terms_accepted }, () => this.verifyRegulament());
  }
}
