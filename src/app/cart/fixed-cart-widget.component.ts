import { Component, computed, effect, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { bagHandleOutline, chevronForwardOutline } from 'ionicons/icons';
import type { MarketId } from '../markets/market.model';
import { NumberToBRLPipe } from '../shell/widgets/number-to-brl.pipe';
import { CartOpenerService } from './cart-opener.service';
import { barTotal, itemCount } from './cart-totals';
import { CartService } from './cart.service';

addIcons({ bagHandleOutline, chevronForwardOutline });

/** The bar under a store's lists: what the buyer's carts hold, and the way to them. Its page reads the carts. */
@Component({
  selector: 'orvo-fixed-cart-widget',
  imports: [IonIcon, NumberToBRLPipe],
  template: `
    <button type="button" class="v-cartbar" (click)="openCart()">
      <span class="bag" aria-hidden="true">
        <ion-icon name="bag-handle-outline" /><span class="v-count">{{ count() }}</span>
      </span>
      <span class="v-grow v-num sum">
        <span>Total: R$ {{ total() | numberToBRL }}</span
        >&ngsp;<span class="items">/ {{ count() }} itens</span>
      </span>
      <span class="v-row way"
        >ver carrinho <ion-icon name="chevron-forward-outline" aria-hidden="true"
      /></span>
    </button>
  `,
  host: { 'aria-live': 'polite' },
  styles: `
    :host {
      display: block;
    }
    .v-cartbar {
      flex-wrap: wrap;
      row-gap: 0;
      padding-block: var(--v-2);
    }
    .sum {
      display: flex;
      flex: 1 1 9em;
      flex-wrap: wrap;
      min-width: min-content;
      column-gap: var(--v-1);
      margin-inline-start: var(--v-1);
    }
    .items {
      font-weight: var(--v-regular);
    }
    .way {
      gap: 2px;
      margin-inline-start: auto;
    }
  `,
})
export class FixedCartWidgetComponent {
  /** No screen sets it yet: the store whose cart page opens, when that isn't the current one. */
  readonly marketId = input<MarketId>();
  readonly marketCategoryId = input<number | string | null>();
  /** No screen listens yet: whether there is no cart to show. */
  readonly hiddenCart = output<boolean>();
  readonly cartOpened = output<boolean>();

  protected readonly count = computed(() => itemCount(this.cartService.sums()));
  protected readonly total = computed(() => barTotal(this.cartService.sums()));

  constructor(
    private readonly cartService: CartService,
    private readonly cartOpener: CartOpenerService,
  ) {
    const empty = computed(() => cartService.carts().length === 0);
    effect(() => this.hiddenCart.emit(empty()));
  }

  protected openCart(): Promise<void> {
    this.cartOpened.emit(true);
    return this.cartOpener.open(this.marketCategoryId(), this.marketId());
  }
}
