import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { Parameters } from '../device/http-transport.service';
import { StorageService } from '../device/storage.service';
import { HttpService } from '../shell/core/http.service';
import { recordOf, storedRecordOf } from '../shell/core/records-of';

/** Campaign price of one product in a wholesale or external-sale store. */
export interface CampaignProductPrice {
  /** From this quantity on. */
  quantity: number;
  price: number;
  /** Goes to the cart as `bxcore_campaign_id`. */
  id_campaign: number;
  end_date: string;
}

/** By `sku`. */
export type CampaignProducts = Partial<Record<string, CampaignProductPrice>>;

/** Reads the campaign prices of wholesale and external-sale stores. `VisitService` holds them for the pages. */
@Injectable({ providedIn: 'root' })
export class CampaignPricesService {
  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
  ) {}

  /** The campaign prices of a branch, or of the stores of a city when the market has no branch of its own. */
  async getCampaignProducts(market: {
    filial_id?: number | string | null;
    state: string;
    city: string;
  }): Promise<CampaignProducts> {
    const { filial_id, state, city } = market;
    const query: Parameters = filial_id ? { id_filial: filial_id } : { state, city };
    return recordOf(await this.http.get(`${settings.apiUrl}/voderozoze/product/`, query));
  }

  setStorageCampaignProducts(products: CampaignProducts): Promise<void> {
    return this.storage.set('campaignProducts', products);
  }

  removeStorageCampaignProducts(): Promise<void> {
    return this.storage.remove('campaignProducts');
  }

  // No screen calls what follows: each visit reads the prices anew.

  async getStorageCampaignProducts(): Promise<CampaignProducts | null> {
    return storedRecordOf<CampaignProducts>(await this.storage.get('campaignProducts'));
  }
}
