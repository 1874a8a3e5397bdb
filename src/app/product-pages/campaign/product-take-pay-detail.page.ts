/*
 * Fills the shared campaign offer with the title, text and gift list of the product's campaign. A
 * product without a campaign, or with a synthetic one, gets the offer with nothing inside.
 */
import { Component } from '@angular/core';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { GiftListComponent } from '../gifts/gift-list.component';
import { BadgesComponent } from '../parts/badges.component';
import { ProductActions, purchaseProviders } from '../product-actions';
import { ProductPurchase } from '../product-purchase';
import { CampaignOfferComponent, campaignRules } from './campaign-offer.component';

/** The page of a product that earns a discount, free units or gifts. */
@Component({
  selector: 'vendaro-product-take-pay-detail',
  imports: [BadgesComponent, CampaignOfferComponent, GiftListComponent, ServerMarkupComponent],
  providers: purchaseProviders,
  template: `
    @let campaign = purchase.product().campaignsData;
    <app-campaign-offer>
      @if (campaign && !campaign.isSynthetic) {
        @if (campaign.title) {
          <app-product-badges [badges]="[{ text: campaign.title, tone: 'amber' }]" />
        }
        <app-server-markup [markup]="campaign.description" />
        @if (campaign.campaignType !== 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT') {
          <vendaro-product-gift-list [productList]="campaign.targetItems" />
        }
      }
    </app-campaign-offer>
  `,
})
export class ProductTakePayDetailPage {
  constructor(
    protected readonly purchase: ProductPurchase,
    private readonly actions: ProductActions,
  ) {
    // The offer reads the purchase while it renders, so the rules have to be entered before that,
    // here in the constructor.
    actions.enter(campaignRules);
  }

  ionViewWillEnter(): void {
    // Ionic keeps pages in its stack and doesn't construct them again on a return, so the rules
    // are entered at each showing. At the first one this follows the constructor's call.
    this.actions.enter(campaignRules);
  }
}
