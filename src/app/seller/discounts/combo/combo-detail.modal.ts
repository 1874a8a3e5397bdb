import { Component, input, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import {
  chevronDownOutline,
  chevronUpOutline,
  closeOutline,
  pricetag,
  pricetagOutline,
} from 'ionicons/icons';
import { LinePictureComponent } from '../../../cart/line-picture.component';
import { VisitService } from '../../../markets/visit.service';
import { ModalController } from '../../../shell/core/modal-controller';
import { oneAtATime } from '../../../shell/core/one-at-a-time';
import { openModal } from '../../../shell/core/open-modal';
import { waitedFor } from '../../../shell/core/waited-for';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { MeasureComponent } from '../../../shell/widgets/measure.component';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import type { ProgressiveCombo } from '../../discount.model';
import { type DiscountQuery, SalesOfForceService } from '../../sales-of-force.service';
import { ButtonAddSimpleItemComponent } from './button-add-simple-item.component';
import { stepsOf } from './combo-rules';
import { ProgressiveDiscountService } from './progressive-discount.service';

addIcons({ chevronDownOutline, chevronUpOutline, closeOutline, pricetag, pricetagOutline });

/** The salesperson fills the steps of a combo, and puts all of it into the customer's cart at once. */
@Component({
  selector: 'app-detail-progressive-discount',
  imports: [
    ButtonAddSimpleItemComponent,
    ButtonComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonSkeletonText,
    IonTitle,
    IonToolbar,
    LinePictureComponent,
    LoadFailedComponent,
    MeasureComponent,
    NumberToBRLPipe,
  ],
  providers: [ProgressiveDiscountService],
  templateUrl: './combo-detail.modal.html',
  styleUrl: './combo-detail.modal.scss',
})
export class ComboDetailModal {
  readonly discount_detail = input.required<ProgressiveCombo>();
  readonly query = input.required<DiscountQuery>();

  protected readonly combo = resource({
    params: () => this.query(),
    loader: ({ params }) => this.getProgressiveCombo(params),
  });
  protected readonly buying = oneAtATime();

  constructor(
    protected readonly selection: ProgressiveDiscountService,
    private readonly salesOfForceService: SalesOfForceService,
    private readonly visits: VisitService,
    private readonly modalController: ModalController,
  ) {}

  static open(
    modals: ModalController,
    discount_detail: ProgressiveCombo,
    query: DiscountQuery,
  ): Promise<{ add_combo: true } | undefined> {
    return openModal(modals, { component: ComboDetailModal, componentProps: { discount_detail, query } });
  }

  protected addToCart(): Promise<void> {
    return this.buying.run(async () => {
      const added = this.combo.hasValue() && (await this.selection.addTocart(this.combo.value()));
      if (added) await this.modalController.dismiss({ add_combo: true });
    });
  }

  protected async dismiss(): Promise<void> {
    await this.modalController.dismiss();
  }

  private async getProgressiveCombo(query: DiscountQuery): Promise<ProgressiveCombo> {
    const combo = await waitedFor(
      this.salesOfForceService.getProgressiveCombo(query, this.discount_detail().id),
    );
    this.selection.setComboList(stepsOf(combo, this.visits.buyer()));
    return combo;
  }
}
