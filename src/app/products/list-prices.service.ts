import { Injectable } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import type { Product } from './product.model';
import { withStoredPrice } from './stored-price';
import { VerifySegmentedCampaignService } from './verify-segmented-campaign.service';

/** Gives products the buyer's prices, so that each costs the same on every list. */
@Injectable({ providedIn: 'root' })
export class ListPricesService {
  constructor(private readonly verifySegmentedCampaignService: VerifySegmentedCampaignService) {}

  /**
   * Copies of a list's products at the buyer's prices. When the products are still being read, the campaigns are
   * asked for at the same time.
   */
  async withListPrices(
    products: Product[] | Promise<Product[]>,
    buyer: Buyer,
    marketCode = buyer.market?.external_code,
  ): Promise<Product[]> {
    // The customer's own campaign is worked out on the price that everybody has here.
    const priced = Promise.resolve(products).then((list) =>
      list.map((product) => withStoredPrice(product, buyer)),
    );
    return this.verifySegmentedCampaignService.getSegmentedCampaign(marketCode, priced, buyer);
  }
}
