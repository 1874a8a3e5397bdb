import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import type { MarketCategory, MarketId } from './market.model';

export interface HomeBanner {
  image_mobile: string;
  external_link: string | null;
}

export interface MarketPopup {
  popup_items: { image: string }[];
}

/** Reads the pictures that advertise on the home tab and in a store. */
@Injectable({ providedIn: 'root' })
export class HomePageBannerService {
  constructor(private readonly http: HttpService) {}

  getBanners(): Promise<HomeBanner[]> {
    return this.http.get(`${settings.apiUrl}/api/products/home-banner/`);
  }

  getPoupMarket(marketId: MarketId): Promise<MarketPopup[]> {
    return this.http.get(`${settings.apiUrl}/v2/campaigns/${marketId}/popup`);
  }

  getPoup(): Promise<MarketPopup[]> {
    return this.http.get(`${settings.apiUrl}/v2/campaigns/popup`);
  }

  getBannerCrm(): Promise<HomeBanner[]> {
    return this.http.get(`${settings.apiUrl}/api/products/home-crm/`);
  }

  getCategorias(): Promise<MarketCategory[]> {
    return this.http.get(`${settings.apiUrl}/api/products/market-category/`);
  }
}
