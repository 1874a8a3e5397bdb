import { Component, computed, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { cartOutline } from 'ionicons/icons';
import { merge, scan, skip } from 'rxjs';
import { HapticsService } from '../device/haptics.service';
import { MarketService } from '../markets/market.service';
import { FirebaseService } from '../shell/core/firebase.service';
import { cartsAfter, itemCount } from './carts-after';
import type { Cart } from './cart.model';
import { CartService } from './cart.service';

addIcons({ cartOutline });

/** The cart in the page header, with the number of items that the current store's carts hold. */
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

  private readonly market = this.marketService.currentMarket;
  // What was published before may be another store's: the page publishes this one's carts once it has them.
  private readonly messages$ = merge(
    this.cartService.wasGetted.pipe(skip(1)),
    this.cartService.wasTotalChanged.pipe(skip(1)),
  );
  private readonly carts = toSignal(this.messages$.pipe(scan(cartsAfter, [] as Cart[])), {
    initialValue: [],
  });
  protected readonly count = computed(() => itemCount(this.carts()));
  protected readonly label = computed(() => `Carrinho, itens: ${this.count()}`);

  constructor(
    private readonly cartService: CartService,
    private readonly marketService: MarketService,
    private readonly haptics: HapticsService,
    private readonly firebaseService: FirebaseService,
    private readonly navController: NavController,
  ) {}

  protected async openCart(): Promise<void> {
    if (!this.market) return;
    this.haptics.notification('success');
    await this.firebaseService.registerFirebaseEvent('view_cart', { currency: 'BRL' });
    await this.navController.navigateForward(['/tabs/market/cart-detail', this.market.id], {
      queryParams: { marketCategory: this.marketCategoryId() },
    });
  }
}
