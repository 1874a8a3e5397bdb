import { Component } from '@angular/core';
import { ProductPurchase } from '../product-purchase';
import { CampaignOfferComponent, campaignRules } from './campaign-offer.component';

/** The page of a product whose unit price falls tier by tier. The selector shows the tiers. */
@Component({
  selector: 'app-progressive-discount',
  imports: [CampaignOfferComponent],
  providers: [ProductPurchase],
  template: '<app-campaign-offer ownSeal />',
})
export class ProgressiveDiscountPage {
  constructor(private readonly purchase: ProductPurchase) {
    purchase.enter(campaignRules);
  }

  ionViewWillEnter(): void {
    this.purchase.enter(campaignRules);
  }
}
