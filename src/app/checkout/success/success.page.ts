import { TitleCasePipe } from '@angular/common';
import { Component, input, resource } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';
import type { Cart } from '../../cart/cart.model';
import { CartService } from '../../cart/cart.service';
import { PageStoreService } from '../../device/page-store.service';
import { MarketService } from '../../markets/market.service';
import { frontRoute } from '../../markets/wholesale';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { unasked } from '../../shell/core/unasked';
import { waitedFor } from '../../shell/core/waited-for';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { MovingPictureComponent } from '../../shell/widgets/moving-picture.component';
import { PurchaseService } from '../purchase.service';
import { justPlaced, leaveForOrders, showPixCode } from './after-order';

/** Thanks for an order, and offers the cart that it left open in the same store. */
@Component({
  selector: 'app-success-page',
  imports: [
    ButtonComponent,
    ButtonEmptyComponent,
    IonContent,
    IonFooter,
    IonSpinner,
    MovingPictureComponent,
    TitleCasePipe,
  ],
  templateUrl: './success.page.html',
  styleUrl: './success.scss',
})
export class SuccessPage {
  /** From the address. After a change of payment `id` is the cart's, and the order stands in the query. */
  readonly marketId = input.required<string>();
  readonly id = input.required<string>();
  readonly orderId = input<string>();
  readonly user = input.required<string>();
  readonly showPixQrcode = input.required<string>();

  protected readonly otherCart = resource({
    params: () => this.marketId(),
    loader: ({ params }) => this.findOtherCart(params).catch(logFailure('Carts')),
  });
  protected readonly otherMarket = resource({
    params: () => {
      const cart = this.otherCart.value();
      return cart?.distribution_center?.id ?? cart?.market?.id;
    },
    loader: ({ params }) => this.marketService.get(params).catch(logFailure('Store')),
  });

  private hasShownCode = false;

  constructor(
    private readonly router: Router,
    private readonly cartService: CartService,
    private readonly marketService: MarketService,
    private readonly purchaseService: PurchaseService,
    private readonly pageStore: PageStoreService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  /**
   * Shows the Pix code once for each purchase. An order whose payment is changed once more has the same address, and
   * so comes back to this very page.
   */
  ionViewWillEnter(): void {
    if (this.showPixQrcode() !== 'true') return;
    const comesFromPurchase = this.router.lastSuccessfulNavigation()?.extras.info === justPlaced;
    if (this.hasShownCode && !comesFromPurchase) return;
    this.hasShownCode = true;
    void showPixCode(this.modalController, { order: this.orderId() ?? this.id(), market: this.marketId() });
  }

  protected async goToMarketCarts({ market_id }: Cart): Promise<void> {
    // Not by way of the stores' list: it would flash up, and ask for the phone's position.
    await this.navController.navigateRoot(['/tabs/market/cart-detail', market_id], {
      animationDirection: 'forward',
      // From there, the way back leads to the store.
      queryParams: { tela: 'dover-eletro' },
    });
  }

  protected async goToMarket(): Promise<void> {
    const queryParams = { selectedCategory: this.pageStore.get('selectedCategoryID') ?? undefined };
    const front = frontRoute(this.marketId(), this.marketService.currentMarket);
    await this.navController.navigateForward(front, { queryParams });
  }

  protected goToOrderDetail(): Promise<void> {
    return leaveForOrders(this.navController, this.orderId() ?? this.id());
  }

  protected async openModalSugestion(): Promise<void> {
    const { ModalSugestionModal } = await import('../../storefront/modal-sugestion/modal-sugestion.modal');
    await ModalSugestionModal.open(this.modalController, this.marketId());
  }

  private async findOtherCart(marketId: string): Promise<Cart | undefined> {
    const carts = await unasked(() => waitedFor(this.cartService.get(marketId, { force: true })));
    return carts.find(({ id }) => !this.purchaseService.isPlaced(id));
  }
}
