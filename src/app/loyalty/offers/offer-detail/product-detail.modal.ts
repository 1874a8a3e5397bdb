/*
 * Shows one offer in a modal. The offer itself comes from the list that opened it, so its prices
 * and conditions need no further request. Only the product's own record is read from the server,
 * by the id inside the offer. The modal gives no answer back, and open merely lets the caller
 * wait.
 */
import { Component, input, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { OrderDatePipe } from '../../../orders/order-date.pipe';
import { FoldComponent } from '../../../product-pages/parts/fold.component';
import { HeadingComponent } from '../../../product-pages/parts/heading.component';
import { SealComponent } from '../../../product-pages/parts/seal.component';
import { CampaignUserService } from '../../../products/campaign-user.service';
import type { LoyaltyOffer } from '../../../products/loyalty-offer.model';
import { logFailure } from '../../../shell/core/log-failure';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { HeaderComponent } from '../../../shell/header/header.component';
import { BackArrowComponent } from '../../../shell/widgets/back-arrow.component';
import { MeasureComponent } from '../../../shell/widgets/measure.component';
import { ProductGalleryComponent } from '../../../shell/widgets/product-gallery.component';
import { ServerMarkupComponent } from '../../../shell/widgets/server-markup.component';
import { OfferPriceComponent } from '../offer-price.component';

/** One offer of a store's tills, with its conditions. */
@Component({
  selector: 'vendaro-product-detail',
  imports: [
    BackArrowComponent,
    FoldComponent,
    HeaderComponent,
    HeadingComponent,
    IonContent,
    MeasureComponent,
    OfferPriceComponent,
    OrderDatePipe,
    ProductGalleryComponent,
    SealComponent,
    ServerMarkupComponent,
  ],
  templateUrl: './product-detail.modal.html',
  styles: 'app-offer-price { gap: var(--v-1) }',
})
export class ProductDetailModal {
  /**
   * Required, so it can be read only after the modal has been given its inputs. The resource below
   * reads it inside `params`, which runs later than the constructor.
   */
  readonly dataProduct = input.required<LoyaltyOffer>();

  /**
   * Goes by product_id, not by the `id` that the offer list uses in its keys. The read starts
   * again if the offer is replaced by one with another product_id. A failure is handed to
   * logFailure under the name "Description".
   */
  protected readonly campaignProduct = resource({
    params: () => this.dataProduct().product.product_id,
    loader: ({ params: id }) => this.campaignUserService.getProduct(id).catch(logFailure('Description')),
  });

  constructor(
    private readonly campaignUserService: CampaignUserService,
    protected readonly modalController: ModalController,
  ) {}

  /**
   * The key dataProduct must match the name of the input above.
   */
  static open(modals: ModalController, dataProduct: LoyaltyOffer): Promise<void> {
    return openModal(modals, { component: ProductDetailModal, componentProps: { dataProduct } });
  }
}
