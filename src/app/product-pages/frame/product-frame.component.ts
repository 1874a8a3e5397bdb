import { Component, computed, effect, input, output, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { withoutCampaigns } from '../../cart/quote';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ProductGalleryComponent } from '../../shell/widgets/product-gallery.component';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { DistributionCenter } from '../distribution-center';
import { FoldComponent } from '../parts/fold.component';
import { ProductPurchase } from '../product-purchase';
import { QuantitySelectorComponent } from '../quantity-selector/quantity-selector.component';
import { PurchaseQuantityComponent } from './purchase-quantity.component';

/**
 * What all product pages show around their own content, from the `purchaseProviders` of the page.
 * What is marked `slot="end"` stands under the description; `slot="buy"` takes the place of selector and button.
 */
@Component({
  selector: 'app-product-frame',
  imports: [
    BackArrowComponent,
    ButtonComponent,
    FoldComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    ProductGalleryComponent,
    PurchaseQuantityComponent,
    QuantitySelectorComponent,
    ServerMarkupComponent,
  ],
  templateUrl: './product-frame.component.html',
  styleUrls: ['./dock.scss', './product-frame.component.scss'],
})
export class ProductFrameComponent {
  /** Stands in for a missing description. Without it the section is left out. */
  readonly noDescription = input('');
  /** The page still lacks a choice of its own, without which nothing can be added. */
  readonly lacksChoice = input(false);
  readonly add = output();
  readonly back = output();

  /** The centre's line carries no campaign, so its total promises none. */
  protected readonly centerProduct = computed(() =>
    withoutCampaigns(this.purchase.product(), this.purchase.buyer()),
  );
  private readonly content = viewChild.required(IonContent);

  constructor(
    protected readonly purchase: ProductPurchase,
    protected readonly center: DistributionCenter,
  ) {
    let shown = purchase.product().id;
    effect(() => {
      const { id } = purchase.product();
      if (id !== shown) void this.content().scrollToTop();
      shown = id;
    });
  }
}
