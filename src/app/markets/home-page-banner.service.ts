import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { innerRecordsOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import { marketCategoriesOf } from './market-of';
import type { MarketCategory, MarketId } from './market.model';

interface HomeBanner {
  image_mobile: string;
  external_link: string | null;
}

interface MarketPopup {
  popup_items: { image: string }[];
}

const banner: Fields<HomeBanner> = { texts: ['external_link'] };

/** Reads the pictures that advertise on the home tab and in a store. */
@Injectable({ providedIn: 'root' })
export class HomePageBannerService {
  constructor(private readonly http: HttpService) {}

  async getBanners(): Promise<HomeBanner[]> {
    const url = `${settings.apiUrl}/api/products/home-banner/`;
    return recordsOf<HomeBanner>(await this.http.get(url), 'image_mobile', banner);
  }

  async getPoupMarket(marketId: MarketId): Promise<MarketPopup[]> {
    return popupsOf(await this.http.get(`${settings.apiUrl}/v2/campaigns/${pathSegment(marketId)}/popup`));
  }

  // No screen calls what follows: advertisements and categories that belong to no single store.

  async getPoup(): Promise<MarketPopup[]> {
    return popupsOf(await this.http.get(`${settings.apiUrl}/v2/campaigns/popup`));
  }

  async getBannerCrm(): Promise<HomeBanner[]> {
    return recordsOf(await this.http.get(`${settings.apiUrl}/api/products/home-crm/`), banner);
  }

  async getCategorias(): Promise<MarketCategory[]> {
    return marketCategoriesOf(await this.http.get(`${settings.apiUrl}/api/products/market-category/`));
  }
}

function popupsOf(answer: unknown): MarketPopup[] {
  return recordsOf<MarketPopup>(answer).map((popup) => ({
    ...popup,
    popup_items: innerRecordsOf(popup.popup_items, 'image'),
  }));
}
