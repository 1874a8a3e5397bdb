import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { cartOutline } from 'ionicons/icons';
import { CartOpenerService } from './cart-opener.service';
import { itemCount } from './cart-totals';
import { CartService } from './cart.service';

addIcons({ cartOutline });

/** No screen shows it yet: the cart in the page header, with the number of items that the current store's carts hold. */
@Component({
  selector: 'orvo-cart-widget',
  imports: [IonIcon],
  template: `
    <button type="button" class="v-icon-btn" [attr.aria-label]="label()" (click)="openCart()">
      <ion-icon name="cart-outline" aria-hidden="true" />
      <span class="v-count">{{ count() }}</span>
    </button>
  `,
  styles: `
    button {
      position: relative;
    }
    .v-count {
      top: 2px;
      inset-inline-end: 0;
    }
  `,
})
export class CartWidgetComponent {
  readonly marketCategoryId = input<number | string>();

  protected readonly count = computed(() => itemCount(this.cartService.sums()));
  protected readonly label = computed(() => `Carrinho, itens: ${this.count()}`);

  constructor(
    private readonly cartService: CartService,
    private readonly cartOpener: CartOpenerService,
  ) {}

  protected openCart(): Promise<void> {
    return this.cartOpener.open(this.marketCategoryId());
  }
}
