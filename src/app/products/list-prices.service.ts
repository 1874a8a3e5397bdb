import { Injectable } from '@angular/core';
import { CampaignPricesService } from '../markets/campaign-prices.service';
import { MarketService } from '../markets/market.service';
import type { Product } from './product.model';
import { withStoredPrice } from './stored-price';
import { VerifySegmentedCampaignService } from './verify-segmented-campaign.service';

/** A product has one price, on whichever list it stands. */
@Injectable({ providedIn: 'root' })
export class ListPricesService {
  constructor(
    private readonly verifySegmentedCampaignService: VerifySegmentedCampaignService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly marketService: MarketService,
  ) {}

  /**
   * Copies of a list's products at the buyer's prices in the current store. Given the products' request instead
   * of its answer, it asks for the campaigns meanwhile.
   */
  async withListPrices(
    products: Product[] | Promise<Product[]>,
    marketCode = this.marketService.currentMarket?.external_code,
  ): Promise<Product[]> {
    const market = this.marketService.currentMarket;
    const [segmented, stored] = await Promise.all([
      this.verifySegmentedCampaignService.getSegmentedCampaign(marketCode, products),
      this.campaignPrices.getStorageCampaignProducts(),
    ]);
    return segmented.map((product) => withStoredPrice(product, stored, market));
  }
}
