/*
 * Derives name, prices, unit and badges from the product and buyer in the injected
 * `ProductPurchase`, and leaves adding and leaving to `ProductActions`. The derived values are
 * computed signals, so they follow when the purchase moves to another product or buyer. No
 * providers are declared here: the component works on the instances of the page around it, and
 * that page has to enter the rules exported below.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { campaignEntry, pageUpdate } from '../../cart/cart-entries';
import { calcPrice, currentPrice } from '../../products/current-price';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { ProductFrameComponent } from '../frame/product-frame.component';
import type { PageRules } from '../page-rules';
import { packageBadge, wholesaleBadge } from '../parts/badges';
import { BadgesComponent } from '../parts/badges.component';
import { HeadingComponent } from '../parts/heading.component';
import { PriceComponent } from '../parts/price.component';
import { ProductCashbackComponent } from '../parts/product-cashback.component';
import { nameWithMeasure, packageUnit, wholesaleUnit } from '../parts/product-words';
import { SealComponent } from '../parts/seal.component';
import { SelectCustomComponent } from '../parts/select-custom.component';
import { ProductActions } from '../product-actions';
import { ProductPurchase } from '../product-purchase';
import { wayToList } from '../way-out';

/**
 * Both pages pass this one object to `enter`. Its `place` is compared elsewhere, too: as it isn't
 * 'standardPage', the distribution centre's entries go without a `reference`.
 */
export const campaignRules: PageRules = {
  place: 'campaignPage',
  packages: true,
  limits: 'used',
  searchEvent: 'conversion',
};

/** What the two pages for a product with a campaign share. Each puts inside what it tells of the campaign. */
@Component({
  selector: 'app-campaign-offer',
  imports: [
    BadgesComponent,
    HeadingComponent,
    NumberToBRLPipe,
    PriceComponent,
    ProductCashbackComponent,
    ProductFrameComponent,
    SealComponent,
    SelectCustomComponent,
  ],
  templateUrl: './campaign-offer.component.html',
  styles: ':host { display: contents }',
})
export class CampaignOfferComponent {
  /** The product's seal in place of the campaign's. */
  readonly ownSeal = input(false, { transform: booleanAttribute });

  protected readonly name = computed(() => nameWithMeasure(this.purchase.product()));
  protected readonly price = computed(() => currentPrice(this.purchase.product(), this.purchase.buyer()));
  /**
   * Starts from the product's own `price` instead of letting `currentPrice` pick one, but for the
   * same buyer, so that both prices on the page are worked out for one customer.
   */
  protected readonly oldPrice = computed(() => {
    const product = this.purchase.product();
    return calcPrice(product, this.purchase.buyer(), product.price);
  });
  /**
   * The market decides which wording applies, not the product.
   */
  protected readonly unit = computed(() => {
    const product = this.purchase.product();
    return this.purchase.marketIsExternalSale() ? packageUnit(product) : wholesaleUnit(product);
  });
  /**
   * `flatMap` joins what the two functions return, so one that gives an empty list leaves no gap.
   * The package badge stands before the wholesale badge.
   */
  protected readonly badges = computed(() =>
    [packageBadge, wholesaleBadge].flatMap((of) => of(this.purchase.product(), this.purchase.buyer())),
  );

  constructor(
    protected readonly purchase: ProductPurchase,
    private readonly actions: ProductActions,
  ) {}

  protected addToCart(): Promise<void> {
    return this.actions.addToCart({
      entry: campaignEntry,
      update: pageUpdate,
      // Passed as a function, so the way out is worked out when the actions call it and not at the
      // tap.
      leave: () => this.navigate(),
    });
  }

  protected navigate(): Promise<void> {
    return this.actions.leave(wayToList(this.purchase.opener, this.purchase.marketId));
  }
}
