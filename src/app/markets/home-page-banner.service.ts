import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordsOf } from '../shell/core/records-of';
import type { MarketCategory, MarketId } from './market.model';

interface HomeBanner {
  image_mobile: string;
  external_link: string | null;
}

interface MarketPopup {
  popup_items: { image: string }[];
}

/** Reads the pictures that advertise on the home tab and in a store. */
@Injectable({ providedIn: 'root' })
export class HomePageBannerService {
  constructor(private readonly http: HttpService) {}

  async getBanners(): Promise<HomeBanner[]> {
    const url = `${settings.apiUrl}/api/products/home-banner/`;
    return recordsOf<HomeBanner>(await this.http.get(url), 'image_mobile');
  }

  async getPoupMarket(marketId: MarketId): Promise<MarketPopup[]> {
    return recordsOf(await this.http.get(`${settings.apiUrl}/v2/campaigns/${pathSegment(marketId)}/popup`));
  }

  async getPoup(): Promise<MarketPopup[]> {
    return recordsOf(await this.http.get(`${settings.apiUrl}/v2/campaigns/popup`));
  }

  async getBannerCrm(): Promise<HomeBanner[]> {
    return recordsOf(await this.http.get(`${settings.apiUrl}/api/products/home-crm/`));
  }

  async getCategorias(): Promise<MarketCategory[]> {
    return recordsOf(await this.http.get(`${settings.apiUrl}/api/products/market-category/`));
  }
}
