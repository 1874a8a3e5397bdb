/*
 * Asks the campaign server which stores have prices for a CPF, and which products one of those
 * stores offers to it. Both reads build their address from a fixed part and the CPF's digits, send
 * the same headers, and pass the request through orNothing. The answer then goes to recordsOf with
 * the fields to check, so callers get lists of records and not the raw answer.
 */
import { Injectable } from '@angular/core';
import { settings } from '../../../settings/settings';
import type { ClientCampaignProduct, StateWithCampaign } from '../../products/loyalty-offer.model';
import { amountOf } from '../../products/product-of';
import { HttpService } from '../../shell/core/http.service';
import { orNothing } from '../../shell/core/or-nothing';
import { pathSegment } from '../../shell/core/path-segment';
import { innerRecordsOf, recordsOf } from '../../shell/core/records-of';
import { digitsOf } from '../../shell/form/field-format';

const endPoints = {
  marketsWithCampaign: `${settings.campaingnsUrl}/api/markets-with-campaign/`,
  campaignClient: `${settings.campaingnsUrl}/api/campaign-client/`,
};

const headers = { Authorization: `Api-Key ${settings.campaingnsToken}`, 'Content-Type': 'application/json' };

/** The prices that some stores grant to one CPF. */
@Injectable({ providedIn: 'root' })
export class CampaignsService {
  constructor(private readonly http: HttpService) {}

  async getMarketsWithCampaign(cpf?: string | null): Promise<StateWithCampaign[]> {
    const url = endPoints.marketsWithCampaign + this.onlyNumber(cpf);
    // In each group the spread comes first, so that the checked market_list replaces the one the
    // server sent.
    return recordsOf<StateWithCampaign>(await orNothing(this.http.get(url, {}, headers)), 'name', {
      texts: ['name'],
    }).map((group) => ({
      ...group,
      market_list: innerRecordsOf(group.market_list, 'filial_id', { texts: ['city', 'company_name'] }),
    }));
  }

  async getClientCampaign(marketId?: number | string, cpf?: string): Promise<ClientCampaignProduct[]> {
    // pathSegment runs outside orNothing, so an id that it refuses, such as "..", rejects this
    // method's promise and sends no request.
    const url = `${endPoints.campaignClient}${pathSegment(marketId)}/${this.onlyNumber(cpf)}`;
    const answer = await orNothing(this.http.get(url, {}, headers));
    return recordsOf<ClientCampaignProduct>(
      answer,
      'name',
      ({ campaign_price }) => amountOf(campaign_price) !== null,
      {
        texts: ['image', 'brand', 'name', 'measure_type'],
        numbers: ['price', 'bulk_price', 'campaign_price'],
        flags: ['bulk'],
        textsOrNumbers: ['measure'],
      },
    );
  }

  /**
   * "100.200.301-69" becomes "10020030169", the form that both addresses carry.
   */
  onlyNumber(value?: number | string | null): string {
    return digitsOf(value);
  }
}
