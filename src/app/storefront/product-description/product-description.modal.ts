/*
 * Shows one product in a full-screen modal, together with the other products of its cashback
 * campaign. The product passed by the opener decides which campaign is read; the product shown
 * starts as that one and can change by a tap without reading the campaign again. A new input
 * resets what is shown and reads the list anew.
 */
import { Component, input, linkedSignal, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { offerPrice } from '../../products/current-price';
import type { Product } from '../../products/product.model';
import { ProductService } from '../../products/product.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { waitedFor } from '../../shell/core/waited-for';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';

// Registered when the module loads, so that the template can ask for the icon by its name.
addIcons({ closeOutline });

/** No screen opens it yet: explains a product's cashback campaign; of a product without one it shows the description. */
@Component({
  selector: 'orvo-product-description-modal',
  imports: [IonContent, IonHeader, IonIcon, IonTitle, IonToolbar, NumberToBRLPipe, ServerMarkupComponent],
  templateUrl: './product-description.modal.html',
  styleUrl: './product-description.modal.scss',
})
export class ProductDescriptionModal {
  /**
   * Comes from the componentProps of `open` under the same key.
   */
  readonly product = input.required<Product>();

  /** A tap in the strip shows another product of the campaign; the strip stays. */
  protected readonly shown = linkedSignal(() => this.product());
  protected readonly productList = resource({
    // Follows the input and not `shown`. If it followed `shown`, each tap in the strip would load
    // the list again.
    params: () => this.product(),
    loader: async ({ params: { market, productsCampaignCashback: campaign } }) => {
      // A product without a campaign gets an empty list and no request is made.
      if (!campaign) return [];
      const query = { isCashback: true, isLowPrice: true, code: campaign.code };
      // Of the answer only the results are kept, so the strip holds what this one request brings.
      return (await waitedFor(this.productService.get(market, query))).results;
    },
  });
  /**
   * A template reaches only members of its class, so the imported function is passed on as one.
   */
  protected readonly offerPrice = offerPrice;

  constructor(
    private readonly productService: ProductService,
    private readonly modalController: ModalController,
  ) {}

  static open(modals: ModalController, product: Product): Promise<void> {
    return openModal(modals, {
      component: ProductDescriptionModal,
      componentProps: { product },
      cssClass: 'modal-full-screen',
    });
  }

  /**
   * Dismisses without a result; `open` promises its caller none.
   */
  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
