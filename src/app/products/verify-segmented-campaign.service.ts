import { Injectable } from '@angular/core';
import { documentDigits, documentOf } from '../account/document-of';
import { PageStoreService } from '../device/page-store.service';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import { parseJSONResponse } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { patience, waitedFor } from '../shell/core/waited-for';
import { within } from '../shell/core/within';
import { campaignItemsOf } from './campaign-items-of';
import type { CampaignItem, Segmented } from './product.model';
import { ProductService } from './product.service';
import { type Segmentable, verifySegmentedCampaign } from './verify-segmented-campaign';

/** Lays the prices that campaigns grant one customer over products and cart lines. Never fails. */
@Injectable({ providedIn: 'root' })
export class VerifySegmentedCampaignService {
  /** The store and customer whose campaigns were asked for last. The stored entries are used only for them. */
  private asked?: { key: string; reading?: Promise<CampaignItem[] | undefined> };

  constructor(
    private readonly productService: ProductService,
    private readonly visits: VisitService,
    private readonly pageStore: PageStoreService,
  ) {}

  /**
   * `marketCode` is the store's `external_code`. Records that are still on their way are waited for meanwhile. Where the
   * campaigns can't be read, a cart line keeps the one that it has.
   */
  async getSegmentedCampaign<T extends Segmentable>(
    marketCode: number | string | undefined,
    records: T[] | Promise<T[]>,
    buyer = this.visits.buyer(),
  ): Promise<(T & Segmented)[]> {
    const reading = this.entriesOf(marketCode, buyer);
    const list = await records;
    const entries = await within(patience, reading);
    return entries ? verifySegmentedCampaign(list, entries, buyer) : list;
  }

  /** The next list asks the server again. */
  forget(): void {
    this.pageStore.remove('segmented_campaign');
  }

  private async entriesOf(
    marketCode: number | string | undefined,
    buyer: Buyer,
  ): Promise<CampaignItem[] | undefined> {
    const document = buyer.customer?.document ?? documentOf(buyer.user);
    if (!document || !marketCode) return [];
    const seller = buyer.isSeller ? buyer.profile?.seller?.document : undefined;
    const key = [marketCode, document, seller].join('/');
    const last = this.asked;
    if (last?.key === key) {
      if (last.reading) return last.reading;
      const stored = this.stored();
      if (stored.length > 0) return stored;
    }

    this.forget();
    const reading: Promise<CampaignItem[] | undefined> = waitedFor(
      this.productService.getCampaignItem(marketCode, documentDigits(document), seller),
    )
      .catch(logFailure('Campaigns of the customer'))
      .then((entries) => {
        if (this.asked?.reading !== reading) return entries;
        this.asked = { key };
        if (entries) this.pageStore.set('segmented_campaign', JSON.stringify(entries));
        return entries;
      });
    this.asked = { key, reading };
    return reading;
  }

  private stored(): CampaignItem[] {
    const list = parseJSONResponse<unknown>(this.pageStore.get('segmented_campaign') ?? '');
    return Array.isArray(list) ? campaignItemsOf(list) : [];
  }
}
