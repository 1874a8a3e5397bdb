import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { arrowDownOutline, chevronForwardOutline } from 'ionicons/icons';
import { ModalController } from '../../../shell/core/modal-controller';
import { numberToBRL } from '../../../shell/widgets/number-to-brl.pipe';
import type { DiscountList } from '../../discount.model';
import type { DiscountQuery } from '../../sales-of-force.service';
import { ListDetailModal } from './list-detail.modal';

addIcons({ arrowDownOutline, chevronForwardOutline });

@Component({
  selector: 'app-list-discount-card',
  imports: [IonIcon],
  template: `
    <div [class]="wide() ? 'v-stack' : 'v-strip'">
      @for (discount of list(); track discount.id) {
        <button type="button" class="card" (click)="openDetailDiscount(discount)">
          <span class="v-row">
            <img class="picture" [src]="discount.image || 'assets/imgs/icons/notImage.png'" alt="" />
            <span class="v-grow">
              <b class="name">{{ discount.name }}</b>
              <span class="v-small v-muted">{{ discount.count_product_in_market }} produtos</span>
            </span>
          </span>
          <span class="v-row wraps">
            <s class="v-old">R$ {{ amount(discount, 'conventional_price') }}</s>
            @if (+discount.discount_percent; as percent) {
              <span class="v-badge is-green"
                ><ion-icon name="arrow-down-outline" aria-hidden="true" />{{ percent.toFixed() }}%</span
              >
            }
          </span>
          <span class="v-row wraps">
            <span class="v-price is-low"
              ><span><small>R$ </small>{{ amount(discount, 'low_price') }}</span></span
            >
            <span class="v-link v-row"
              >ver lista<ion-icon name="chevron-forward-outline" aria-hidden="true"
            /></span>
          </span>
        </button>
      }
    </div>
  `,
  styleUrl: '../cards.scss',
})
export class ListCardsComponent {
  readonly list = input<DiscountList[]>();
  readonly query = input.required<DiscountQuery>();
  readonly willPayIcms = input(false);
  /** The cards stand one under the other, not in a strip. */
  readonly wide = input(false);

  constructor(private readonly modalController: ModalController) {}

  protected amount(list: DiscountList, name: 'conventional_price' | 'low_price'): string {
    return (this.willPayIcms() ? list[`${name}_icms`] : null) ?? numberToBRL(list[name]);
  }

  protected openDetailDiscount(list: DiscountList): Promise<void> {
    return ListDetailModal.open(this.modalController, list, this.query());
  }
}
