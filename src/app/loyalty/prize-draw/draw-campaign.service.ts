import { Injectable, signal } from '@angular/core';
import { HttpService } from '../../shell/core/http.service';
import { recordOf } from '../../shell/core/records-of';
import { drawAddresses } from '../draw-addresses';
import type { Acceptance, DrawCampaign } from '../draw.model';

/** The running prize draw, and whether the customer has accepted its regulation. */
@Injectable({ providedIn: 'root' })
export class DrawCampaignService {
  private readonly campaign = signal<Partial<DrawCampaign>>({});
  private readonly happening = signal(false);
  private readonly reviewed = signal(false);

  /** Empty until it is read. */
  readonly campaignData = this.campaign.asReadonly();
  /** As `checkStillHappening` found it last. */
  readonly stillHappening = this.happening.asReadonly();
  readonly underReview = this.reviewed.asReadonly();

  constructor(private readonly http: HttpService) {}

  getActiveDrawCampaigns(latitude?: number | string, longitude?: number | string): Promise<DrawCampaign> {
    const place = latitude && longitude ? `coordinates=${latitude},${longitude}&` : '';
    return this.read(`${place}enabled=true`);
  }

  async getActiveDrawCampaignsByCitys(city: string, state: string): Promise<DrawCampaign> {
    const campaign = await this.read(`city=${encodeURIComponent(city)}&state=${encodeURIComponent(state)}`);
    this.reviewed.set(!!campaign.is_under_review);
    return campaign;
  }

  checkStillHappening(): boolean {
    const { start_date = '', end_date = '' } = this.campaign();
    this.happening.set(Date.parse(start_date) < Date.now() && Date.now() < Date.parse(end_date));
    return this.happening();
  }

  /** Reads whether the customer has accepted the regulation. With a `body`, stores his answer. */
  async termsAcceptedPrize(body?: Acceptance): Promise<Acceptance> {
    const url = drawAddresses.terms;
    return recordOf<Acceptance>(await (body ? this.http.post(url, body) : this.http.get(url)));
  }

  private async read(query: string): Promise<DrawCampaign> {
    const campaign = recordOf<DrawCampaign>(await this.http.get(`${drawAddresses.campaign}?${query}`), {
      texts: ['start_date', 'end_date', 'image_background', 'image_award', 'url_winners'],
    });
    this.campaign.set(campaign);
    return campaign;
  }
}
