import { Injectable, signal } from '@angular/core';
import { HttpService } from '../../shell/core/http.service';
import { recordOf } from '../../shell/core/records-of';
import { drawAddresses } from '../draw-addresses';
import type { Acceptance, DrawCampaign } from '../draw.model';

/** The running prize draw, and whether the customer has accepted its regulation. */
@Injectable({ providedIn: 'root' })
export class DrawCampaignService {
  private readonly campaign = signal<Partial<DrawCampaign>>({});

  /** Empty until it is read. */
  readonly campaignData = this.campaign.asReadonly();

  constructor(private readonly http: HttpService) {}

  getActiveDrawCampaigns(latitude?: number | string, longitude?: number | string): Promise<DrawCampaign> {
    const place = latitude && longitude ? `coordinates=${latitude},${longitude}&` : '';
    return this.read(`${place}enabled=true`);
  }

  private async read(query: string): Promise<DrawCampaign> {
    const campaign = recordOf<DrawCampaign>(await this.http.get(`${drawAddresses.campaign}?${query}`), {
      texts: ['image_background', 'image_award', 'url_winners'],
      dates: ['start_date', 'end_date'],
      flags: ['active', 'is_under_review', 'has_lucky_number', 'has_scratch_card', 'has_gift_card'],
    });
    this.campaign.set(campaign);
    return campaign;
  }

  // No screen calls what follows: whether a draw is open to the customer, for a way in from the home tab, and his
  // answer to the regulation.

  private readonly happening = signal(false);

  /** As `checkStillHappening` found it last. */
  readonly stillHappening = this.happening.asReadonly();

  checkStillHappening(): boolean {
    const { start_date = '', end_date = '' } = this.campaign();
    this.happening.set(Date.parse(start_date) < Date.now() && Date.now() < Date.parse(end_date));
    return this.happening();
  }

  private readonly reviewed = signal(false);

  readonly underReview = this.reviewed.asReadonly();

  async getActiveDrawCampaignsByCitys(city: string, state: string): Promise<DrawCampaign> {
    const campaign = await this.read(`city=${encodeURIComponent(city)}&state=${encodeURIComponent(state)}`);
    this.reviewed.set(!!campaign.is_under_review);
    return campaign;
  }

  /** Reads whether the customer has accepted the regulation. With a `body`, stores his answer. */
  async termsAcceptedPrize(body?: Acceptance): Promise<Acceptance> {
    const url = drawAddresses.terms;
    const answer = body ? this.http.post(url, body) : this.http.get(url);
    return recordOf<Acceptance>(await answer, { flags: ['terms_accepted'] });
  }
}
