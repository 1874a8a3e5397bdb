import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { ModalController } from '../../../shell/core/modal-controller';
import type { ProgressiveCombo } from '../../discount.model';
import type { DiscountQuery } from '../../sales-of-force.service';
import { ComboDetailModal } from './combo-detail.modal';

addIcons({ chevronForwardOutline });

@Component({
  selector: 'app-progressive-discount-card',
  imports: [IonIcon],
  template: `
    <div [class]="wide() ? 'v-stack' : 'v-strip'">
      @for (combo of list(); track combo.id) {
        <button type="button" class="card" (click)="openDetailDiscount(combo)">
          @if (combo.banner_mobile) {
            <img class="banner" [src]="combo.banner_mobile" alt="" />
          }
          <b class="name">{{ combo.name }}</b>
          <span class="v-row wraps">
            @if (+combo.max_discount; as percent) {
              <span class="v-badge is-green">{{ percent.toFixed() }}% off</span>
            }
            <span class="v-link v-row"
              >Conferir combo<ion-icon name="chevron-forward-outline" aria-hidden="true"
            /></span>
          </span>
        </button>
      }
    </div>
  `,
  styleUrl: '../cards.scss',
})
export class ComboCardsComponent {
  readonly list = input<ProgressiveCombo[]>();
  readonly query = input.required<DiscountQuery>();
  /** The cards stand one under the other, not in a strip. */
  readonly wide = input(false);

  constructor(
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  protected async openDetailDiscount(combo: ProgressiveCombo): Promise<void> {
    const query = this.query();
    const answer = await ComboDetailModal.open(this.modalController, combo, query);
    if (answer?.add_combo)
      await this.navController.navigateForward(['/tabs/market/cart-detail', query.marketId]);
  }
}
