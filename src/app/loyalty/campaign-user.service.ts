import { Injectable } from '@angular/core';
import { StorageService } from '../device/storage.service';

/** The loyalty prices of a customer. */
@Injectable({ providedIn: 'root' })
export class CampaignUserService {
  constructor(private readonly storage: StorageService) {}

  /** Chooses the store whose loyalty prices are shown. */
  setCampaignMarketSelected(market: { id: number | string }): Promise<void> {
    return this.storage.set('campaignMarketSelected', market);
  }
}
