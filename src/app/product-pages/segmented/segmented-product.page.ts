/*
 * Shows a product with the customer's own offer on it and puts the chosen quantity into the cart.
 * The computed values read the state held by the purchase, so offer and badges follow its product
 * and buyer. The actions do the work: entering hands them this page's rules, and addToCart hands
 * them the functions for a new or an existing cart line and the way out.
 */
import { Component, computed } from '@angular/core';
import { segmentedEntry, segmentedUpdate } from '../../cart/cart-entries';
import { promisedPrice, termsOf } from '../../products/take-pay-rules';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { ProductFrameComponent } from '../frame/product-frame.component';
import type { PageRules } from '../page-rules';
import {
  boxBadge,
  packageBadge,
  sellerBadges,
  shortBoxBadge,
  taxBadges,
  wholesaleBadge,
} from '../parts/badges';
import { BadgesComponent } from '../parts/badges.component';
import { HeadingComponent } from '../parts/heading.component';
import { PortionComponent } from '../parts/portion.component';
import { PriceComponent } from '../parts/price.component';
import { ProductCashbackComponent } from '../parts/product-cashback.component';
import { nameWithMeasure, packageUnit, wholesaleUnit } from '../parts/product-words';
import { SealComponent } from '../parts/seal.component';
import { SelectCustomComponent } from '../parts/select-custom.component';
import { ProductActions, purchaseProviders } from '../product-actions';
import { ProductPurchase } from '../product-purchase';
import { wayToList } from '../way-out';

const rules: PageRules = { place: 'campaignPage', limits: 'unused', searchEvent: 'conversion' };

/** The page of a product on which the customer has a campaign of his own. */
@Component({
  selector: 'vendaro-segmented-product',
  imports: [
    BadgesComponent,
    HeadingComponent,
    NumberToBRLPipe,
    PortionComponent,
    PriceComponent,
    ProductCashbackComponent,
    ProductFrameComponent,
    SealComponent,
    SelectCustomComponent,
  ],
  providers: purchaseProviders,
  templateUrl: './segmented-product.page.html',
  styles: '.own-price { flex-wrap: wrap }',
})
export class SegmentedProductPage {
  /**
   * An external-sale market counts as not retail even when the product itself isn't wholesale.
   */
  protected readonly isRetail = computed(
    () => !this.purchase.product().is_wholesale && !this.purchase.marketIsExternalSale(),
  );
  protected readonly offer = computed(() => {
    const product = this.purchase.product();
    const campaign = product.segmented_campaign;
    // Campaign data marked as synthetic hides the offer even when segmented_campaign is filled.
    if (!campaign || product.campaignsData?.isSynthetic) return undefined;
    // The price stands after the spread, so it wins over a price among the terms. For limited,
    // bulk goods look at on_max_quantity only and others at max_quantity only; a maximum of 0
    // counts as none.
    return {
      ...termsOf(product, campaign),
      price: promisedPrice(product, campaign, this.purchase.buyer()),
      campaign,
      limited: !!(product.is_bulk ? campaign.on_max_quantity : campaign.max_quantity),
      unit: product.is_bulk ? 'porções' : 'unid.',
    };
  });
  protected readonly badges = computed(() => {
    const product = this.purchase.product();
    const buyer = this.purchase.buyer();
    const badges = [packageBadge, wholesaleBadge, boxBadge, sellerBadges].flatMap((of) => of(product, buyer));
    return this.isRetail() ? [...shortBoxBadge(product), ...badges] : badges;
  });
  protected readonly taxBadges = taxBadges;
  protected readonly nameWithMeasure = nameWithMeasure;
  protected readonly packageUnit = packageUnit;
  protected readonly wholesaleUnit = wholesaleUnit;

  constructor(
    protected readonly purchase: ProductPurchase,
    protected readonly actions: ProductActions,
  ) {
    actions.enter(rules);
  }

  ionViewWillEnter(): void {
    // Ionic keeps a page alive beneath those opened on top of it, so the constructor doesn't run
    // again on return. The first showing calls enter from both places.
    this.actions.enter(rules);
  }

  protected addToCart(): Promise<void> {
    return this.actions.addToCart({
      entry: segmentedEntry,
      update: segmentedUpdate,
      // The way is worked out only when leave is called. It is undefined unless the opener has a
      // selectionId or a categoryList of 'true'.
      leave: () => this.actions.leave(wayToList(this.purchase.opener, this.purchase.marketId)),
    });
  }
}
