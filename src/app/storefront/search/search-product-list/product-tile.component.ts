import { Component, computed, input } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { PhoneNumberVerificationService } from '../../../account/phone-number-verification.service';
import { AddingService } from '../../../cart/adding.service';
import type { Send } from '../../../cart/cart-changes.service';
import { CartService } from '../../../cart/cart.service';
import { productLine } from '../../../cart/change-subject';
import { CustomerChoiceService } from '../../../cart/customer-choice.service';
import { LineQuantityService } from '../../../cart/line-quantity.service';
import { VisitService } from '../../../markets/visit.service';
import type { Market } from '../../../markets/market.model';
import { OpenMarketService } from '../../../markets/open-market.service';
import { openingStatus } from '../../../markets/opening-status';
import { AlgoliaService } from '../../../products/algolia.service';
import { calcDiscount, currentPrice } from '../../../products/current-price';
import { productEvent } from '../../../products/product-event';
import { ProductListItemService } from '../../../products/product-list-item.service';
import type { FoundProduct } from '../../../products/product.model';
import { ProductService } from '../../../products/product.service';
import { capQuantity, capTexts, startQuantity } from '../../../products/quantity-rules';
import { FirebaseService } from '../../../shell/core/firebase.service';
import { logFailure } from '../../../shell/core/log-failure';
import { oneAtATime } from '../../../shell/core/one-at-a-time';
import { pageOfTap } from '../../../shell/core/page-of-tap';
import { ToastService } from '../../../shell/core/toast.service';
import { BulkPipe } from '../../../shell/widgets/bulk.pipe';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { PictureDirective } from '../../../shell/widgets/picture.directive';
import { productRoute } from '../../product-route';

/** A product that was found in one of the city's stores: it leads to its page, or straight into that store's cart. */
@Component({
  selector: 'vendaro-product-list-item',
  imports: [BulkPipe, NumberToBRLPipe, PictureDirective],
  templateUrl: './product-tile.component.html',
  styleUrl: './product-tile.component.scss',
})
export class ProductTileComponent {
  readonly product = input.required<FoundProduct>();
  readonly establishment = input.required<Market>();

  private readonly buyer = computed(() => this.visits.buyerIn({ market: this.establishment() }));
  protected readonly price = computed(() => currentPrice(this.product(), this.buyer()));
  protected readonly oldPrice = computed(() => {
    const product = this.product();
    return product.is_low_price ? calcDiscount(product, this.buyer(), product.price) : undefined;
  });
  protected readonly measure = computed(() => {
    const { measure, measure_type } = this.product();
    return measure ? [measure, measure_type].join('') : '';
  });
  protected readonly sells = computed(
    () => !this.establishment().is_cashback && openingStatus(this.establishment()) === 'open',
  );
  protected readonly adding = oneAtATime();

  constructor(
    private readonly phoneVerification: PhoneNumberVerificationService,
    private readonly openMarket: OpenMarketService,
    private readonly cartService: CartService,
    private readonly adds: AddingService,
    private readonly lines: LineQuantityService,
    private readonly visits: VisitService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly productService: ProductService,
    private readonly productListItemService: ProductListItemService,
    private readonly algoliaService: AlgoliaService,
    private readonly firebaseService: FirebaseService,
    private readonly toast: ToastService,
    private readonly navController: NavController,
    private readonly router: Router,
  ) {}

  protected async openProductModal(): Promise<void> {
    const product = this.product();
    const market = this.establishment();
    if (!(await this.openMarket.enter({ ...market, imagem: market.image }))) return;
    this.productListItemService.handOverProduct(product);
    const { commands, queryParams } = productRoute(product, market, 'tile');
    await this.navController.navigateForward(commands, { queryParams });
  }

  protected async addToCart(): Promise<void> {
    const { user } = this.visits.buyer();
    if (!user) {
      await this.navController.navigateForward('/auth', { queryParams: { next: this.router.url } });
      return;
    }
    if (!user.phone_verified) return void (await this.phoneVerification.requestCodeValidation());
    await this.adding.run(() => this.add());
  }

  private async add(): Promise<void> {
    const isHere = pageOfTap(this.router);
    const product = this.product();
    const market = this.establishment();
    const { quantity, by } = capQuantity(product, startQuantity(product, 'tile'));
    if (by) return this.toast.customToast('primaryToast', capTexts[by]);
    const additionals = await this.adds.askServices(product, quantity, this.buyer());
    if (!additionals || !(await this.openMarket.enter(market))) return;
    const buyer = this.visits.buyerAt(market.id);
    if (this.customerChoice.asksFirst(buyer)) return;

    const entry = { id: product.id, quantity, additionals };
    const wish = { buyer, about: productLine(product), more: quantity };
    const send: Send = (carts) =>
      this.cartService.add(buyer, { products: [this.lines.priced(entry, product, buyer, carts)] });
    if (!(await this.adds.add(wish, entry, send, 'Adicionando'))) return;

    const queryId = this.productService.getQueryIdAlgolia();
    this.algoliaService
      .sendEvent('conversion', 'eventNameProductIntoCart', [product.id], queryId)
      .catch(logFailure('Search event'));
    const opening = isHere() ? this.navigateToCart(market) : undefined;
    this.registerEvent('add_to_cart', productEvent(product, 1));
    await opening;
  }

  private navigateToCart({ id }: Market): Promise<boolean> {
    this.registerEvent('view_cart', { currency: 'BRL' });
    return this.navController.navigateForward(['/tabs/market/cart-detail', id], {
      queryParams: { originPage: 'searchPage' },
    });
  }

  private registerEvent(event: 'add_to_cart' | 'view_cart', data: Record<string, unknown>): void {
    this.firebaseService.registerFirebaseEvent(event, data).catch(logFailure('Analytics'));
  }
}
