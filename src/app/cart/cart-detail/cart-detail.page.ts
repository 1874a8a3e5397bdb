import { Component, computed, input, linkedSignal, resource, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { VisitService } from '../../markets/visit.service';
import type { Market } from '../../markets/market.model';
import { frontRoute } from '../../markets/wholesale';
import { logFailure } from '../../shell/core/log-failure';
import { ToastService } from '../../shell/core/toast.service';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { CartChecksService } from '../cart-body/cart-checks.service';
import { CartComponent } from '../cart-body/cart.component';
import { HandOverService, modifiedText } from '../cart-body/hand-over.service';
import { CartChangesService } from '../cart-changes.service';
import { CartLinesService } from '../cart-item/cart-lines.service';
import type { Cart } from '../cart.model';
import { CartService } from '../cart.service';
import { RemovedProductsComponent } from '../notices/removed-products.component';

/** In milliseconds: a cart that rested longer is checked again. */
const freshFor = 3 * 60 * 60 * 1000;

/** The buyer's carts in one store. Those that are known show at once, and are read again on each visit. */
@Component({
  selector: 'orvo-cart-detail',
  imports: [
    CartComponent,
    HeaderComponent,
    IonButton,
    IonContent,
    IonSkeletonText,
    LoadFailedComponent,
    RemovedProductsComponent,
  ],
  providers: [CartChecksService, CartLinesService, HandOverService],
  templateUrl: './cart-detail.page.html',
  styles: `
    app-load-failed {
      display: block;
      margin-bottom: var(--v-3);
    }
    app-removed-products {
      padding-inline: var(--v-page);
    }
    .v-tabs {
      gap: 2px;
    }
    .awaited {
      height: 160px;
    }
  `,
})
export class CartDetailPage {
  /** From the address: the store, the kind of store that the customer looked for, and where he comes from. */
  readonly id = input.required<string>();
  readonly marketCategory = input<string>();
  readonly tela = input<string>();

  private readonly detail = signal<Market | undefined>(undefined);
  /** None until the address's store is the current one. */
  protected readonly market = computed(() => {
    const { market } = this.visits.buyer();
    return market && String(market.id) === this.id() ? (this.detail() ?? market) : undefined;
  });
  protected readonly carts = computed(() =>
    this.market() ? this.cartService.carts().filter(({ items }) => items.length > 0) : [],
  );
  /** The customer's choice stays as long as that cart exists, in whichever order the server lists them. */
  protected readonly selectedCart = linkedSignal<Cart[], Cart | undefined>({
    source: this.carts,
    computation: (carts, before) => carts.find(({ id }) => id === before?.value?.id) ?? carts.at(0),
  });
  /** Whether each cart has a tab. Once there were several carts, the last one keeps its tab. */
  protected readonly showSlides = linkedSignal<number, boolean>({
    source: () => this.carts().length,
    computation: (count, before) => count > 1 || !!before?.value,
  });
  protected readonly href = computed(() =>
    this.tela() === 'dover-eletro' ? `/tabs/market/market-detail/${this.id()}` : '/',
  );

  private readonly reads = signal(0);
  protected readonly read = resource({
    params: () => this.reads() || undefined,
    loader: () => waitedFor(this.getCarts()),
  });
  protected readonly failed = computed(
    () =>
      !this.read.isLoading() &&
      (this.cartService.cartsState() === 'unread' || (!!this.read.error() && this.carts().length === 0)),
  );

  protected readonly body = viewChild(CartComponent);

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly visits: VisitService,
    protected readonly checks: CartChecksService,
    private readonly lines: CartLinesService,
    private readonly handOver: HandOverService,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly toast: ToastService,
  ) {}

  ionViewWillEnter(): void {
    this.readAgain();
  }

  protected readAgain(): void {
    this.reads.update((count) => count + 1);
  }

  protected async navigateToMarket(): Promise<void> {
    const selectedCategory = this.marketCategory();
    await this.navController.navigateForward([
      ...frontRoute(this.id(), this.market()),
      selectedCategory ? { selectedCategory } : {},
    ]);
  }

  private async getCarts(): Promise<Cart[]> {
    // A quantity that was tapped on a card a moment ago may still wait to be sent.
    const changed = this.cartChanges.settled();
    const completing = this.visits.complete(this.id()).then((market) => this.detail.set(market));
    // After a reload, the carts are asked for beside all else that a visit to the store needs.
    const readAhead = async () => this.cartService.cartLoad(await this.visits.cartBuyerAt(this.id()));
    const hasVisit = !!this.market();
    if (hasVisit) completing.catch(logFailure('Store'));
    else await Promise.all([completing, readAhead()]);
    const buyer = this.visits.buyerAt(this.id());
    this.handOver.prepare(this.id());
    // While the server checks the cart on the screen, no second read is sent: the check ends with one.
    const afterChanges = () => changed.then(() => this.cartService.knownCarts(buyer));
    const isRead = this.checks.isChecking || !hasVisit;
    const read = await (isRead ? afterChanges() : this.cartService.cartLoad(buyer));
    // The first product may still be on its way: only then is the cart known to be empty.
    const carts = read.length > 0 ? read : await afterChanges();
    const shown = this.selectedCart();
    if (shown) {
      this.lines.readOwnCampaigns(shown);
      void this.verifyValidadeCart(shown);
    }
    return carts;
  }

  private async verifyValidadeCart({ id, updated_at }: Cart): Promise<void> {
    const isHere = pageOfTap(this.router);
    const isOld = Date.now() - Date.parse(updated_at) > freshFor;
    const isDue = isOld || this.cartService.needsCheck(id);
    if (!isDue || !(await this.checks.check(id))) return;
    if (this.selectedCart()?.id !== id || !isHere()) return;
    await this.toast.customToast('primaryToast', modifiedText, 'top', 5000);
  }
}
