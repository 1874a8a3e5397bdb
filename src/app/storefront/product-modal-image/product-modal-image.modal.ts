import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Product } from '../../products/product.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';

/** No screen opens it yet: the full screen that is kept for a product's picture. It holds only the way back. */
@Component({
  selector: 'vendaro-product-modal-image',
  imports: [ButtonEmptyComponent, IonContent],
  template: `
    <ion-content>
      <div class="v-page"><vendaro-button-empty action="Voltar" (click)="close()" /></div>
    </ion-content>
  `,
  styles: 'ion-content { --padding-top: var(--ion-safe-area-top, 0px) }',
})
export class ProductModalImageModal {
  readonly product = input.required<Product>();

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController, product: Product): Promise<void> {
    return openModal(modals, {
      component: ProductModalImageModal,
      componentProps: { product },
      cssClass: 'modal-full-screen',
      htmlAttributes: { 'aria-label': product.name },
    });
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
