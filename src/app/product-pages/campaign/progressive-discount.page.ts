import { Component } from '@angular/core';
import { ProductActions, purchaseProviders } from '../product-actions';
import { CampaignOfferComponent, campaignRules } from './campaign-offer.component';

/** The page of a product whose unit price falls tier by tier. The selector shows the tiers. */
@Component({
  selector: 'app-progressive-discount',
  imports: [CampaignOfferComponent],
  providers: purchaseProviders,
  template: '<app-campaign-offer ownSeal />',
})
export class ProgressiveDiscountPage {
  constructor(private readonly actions: ProductActions) {
    actions.enter(campaignRules);
  }

  ionViewWillEnter(): void {
    this.actions.enter(campaignRules);
  }
}
