/*
 * Shows a product at its standard or seller-set price and puts it into the cart. Price and badges
 * are computed from the purchase, which holds the product, quantity, buyer and terms. Adding and
 * plain leaving both end in navigate, which picks the way out and passes it to the actions; only
 * the added flag tells the two apart.
 */
import { Component, computed } from '@angular/core';
import { pageUpdate, standardEntry } from '../../cart/cart-entries';
import { reachedPrice } from '../../cart/quote';
import { SellerPriceService } from '../../cart/seller-price.service';
import { PriceVariationService } from '../../products/price-variation.service';
import { ProductFrameComponent } from '../frame/product-frame.component';
import type { PageRules } from '../page-rules';
import { boxBadge, icmsBadge, loyaltyBadges, mvaBadges, sellerBadges, taxBadges } from '../parts/badges';
import { BadgesComponent } from '../parts/badges.component';
import { NameAndPriceComponent } from '../parts/name-and-price.component';
import { SameCampaignComponent } from '../parts/same-campaign.component';
import { SelectCustomComponent } from '../parts/select-custom.component';
import { ProductActions, purchaseProviders } from '../product-actions';
import { ProductPurchase } from '../product-purchase';
import { wayToList, wayToStore } from '../way-out';
import { shownPrice } from './shown-price';

const rules: PageRules = { place: 'standardPage', detail: true, searchEvent: 'click' };

/** The page of a product that brings no campaign along. */
@Component({
  selector: 'vendaro-product-expand-detail',
  imports: [
    BadgesComponent,
    NameAndPriceComponent,
    ProductFrameComponent,
    SameCampaignComponent,
    SelectCustomComponent,
  ],
  providers: purchaseProviders,
  templateUrl: './product-expand-detail.page.html',
})
export class ProductExpandDetailPage {
  protected readonly price = computed(() => {
    const { product, quantity, buyer, terms, customPrice } = this.purchase;
    // A custom price comes before the one reached by quantity and terms, and a custom price of 0
    // still counts, as ?? skips only null and undefined. The signals are called inside the
    // computed, so a change in one that was read renews the price.
    return shownPrice(product(), buyer(), customPrice() ?? reachedPrice(product(), quantity(), terms()));
  });
  protected readonly hasVariablePrice = computed(() =>
    this.priceVariationService.haveVariablePrice(this.purchase.product()),
  );
  protected readonly badges = computed(() => {
    const product = this.purchase.product();
    const buyer = this.purchase.buyer();
    // A badge function may give several badges or none; flatMap joins them in the order of this
    // list.
    return [taxBadges, icmsBadge, mvaBadges, boxBadge, sellerBadges].flatMap((of) => of(product, buyer));
  });
  protected readonly loyaltyBadges = loyaltyBadges;

  constructor(
    protected readonly purchase: ProductPurchase,
    private readonly actions: ProductActions,
    private readonly priceVariationService: PriceVariationService,
    private readonly sellerPrice: SellerPriceService,
  ) {
    actions.enter(rules);
  }

  ionViewWillEnter(): void {
    // Returning to a page that Ionic kept alive runs this hook but not the constructor, so the
    // rules are handed over again.
    this.actions.enter(rules);
  }

  protected async priceVariation(): Promise<void> {
    const product = this.purchase.product();
    // The product's id is stored only after the seller's price dialogue has ended with a truthy
    // answer.
    if (await this.sellerPrice.priceVariation(product, undefined, this.purchase.wantedLine()))
      await this.priceVariationService.setCustomProductId(product.id);
  }

  protected addToCart(): Promise<void> {
    return this.actions.addToCart({
      entry: standardEntry,
      update: pageUpdate,
      leave: () => this.navigate({ added: true }),
    });
  }

  protected navigate(visit = { added: false }): Promise<void> {
    const { opener, marketId } = this.purchase;
    const { market } = this.purchase.buyer();
    // The list wins over the store: an opener with both selectionId and brandModal leads to the
    // selection. After a search of all stores, the store is the way only if something was added.
    const way = wayToList(opener, marketId) ?? wayToStore(opener, marketId, { ...visit, market });
    // Without a way of its own, the page stores the product's id before it leaves. The call isn't
    // awaited, so leaving doesn't wait for it.
    if (!way) void this.priceVariationService.setCustomProductId(this.purchase.product().id);
    return this.actions.leave(way);
  }
}
