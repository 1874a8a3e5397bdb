import { computed, DestroyRef, Injectable, signal } from '@angular/core';
import { ActivatedRoute, type Params, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { PhoneNumberVerificationService } from '../account/phone-number-verification.service';
import { UserService } from '../account/user.service';
import { AddingService } from '../cart/adding.service';
import { CartChangesService, type Send } from '../cart/cart-changes.service';
import { hasCampaignRules } from '../cart/cart-entries';
import type { Cart, CartAddition, DistributionCenterOffer } from '../cart/cart.model';
import { CartService } from '../cart/cart.service';
import { productLine } from '../cart/change-subject';
import { CustomerChoiceService } from '../cart/customer-choice.service';
import { isModel, lineOf, type WantedLine } from '../cart/line-of';
import { LineQuantityService } from '../cart/line-quantity.service';
import { HapticsService } from '../device/haptics.service';
import { VisitService } from '../markets/visit.service';
import type { Buyer } from '../markets/buyer';
import type { MarketId } from '../markets/market.model';
import { AlgoliaService } from '../products/algolia.service';
import { getTypeUnitsProduct } from '../products/get-type-units-product';
import { PriceVariationService } from '../products/price-variation.service';
import { productEvent } from '../products/product-event';
import { ProductListItemService } from '../products/product-list-item.service';
import type { CampaignLimits, Product } from '../products/product.model';
import { ProductService } from '../products/product.service';
import {
  type Bounds,
  boundsOf,
  capQuantity,
  capTexts,
  startQuantity,
  stepOf,
  wholesaleMinimumOf,
} from '../products/quantity-rules';
import { withStoredPrice } from '../products/stored-price';
import { FirebaseService } from '../shell/core/firebase.service';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { pageOfTap } from '../shell/core/page-of-tap';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import type { PageRules } from './page-rules';
import type { Model } from './parts/select-custom.component';
import { countOf, type Terms, unitsOf } from './quote';
import { type Order, sendOrder } from './send-order';
import type { WayOut } from './way-out';
import { withDetail } from './with-detail';

/** In milliseconds. A campaign's product can be bought without its limits, which count when they come later, too. */
const patience = 10_000;

const stockText = 'Ops! Você atingiu o estoque máximo desta loja.';

/** One page's copy of a product, what the customer has chosen of it, and the way into the cart. */
@Injectable()
export class ProductPurchase {
  private rules: PageRules = { place: 'standardPage', searchEvent: 'click' };
  private handed: Product | null = null;
  private left = false;
  // A route's guard sees to it that there is a product from the start.
  private readonly record = signal(this.productListItemService.selectedProduct()!);
  private readonly fromCard = signal(false);
  /** How far the customer has counted up or down from what the page showed before. */
  private readonly counted = signal<number | undefined>(undefined);
  /** From "Adicionar" on, no news of the cart changes what the page shows. */
  private readonly ordered = signal<{ quantity: number; terms: Terms } | undefined>(undefined);
  /** The quantity of the product that was shown before. */
  private readonly carried = signal(0);
  private readonly limits = signal<CampaignLimits | undefined>(undefined);
  private readonly asking = oneAtATime();
  private readonly adding = oneAtATime();

  readonly buyer = this.visits.buyer;
  readonly marketIsExternalSale = computed(() => !!this.buyer().market?.is_external_sale);
  /** Such a store only shows its products. */
  readonly marketCashback = computed(() => !!this.buyer().market?.is_cashback);
  readonly typeUserIsPJ = signal(!!this.buyer().user?.company?.cnpj);

  readonly product = computed(() => {
    const record = this.record();
    const product = { ...record, gallery: [...record.gallery].sort((a, b) => a.order - b.order) };
    if (product.is_vendaro_campaign || product.is_segmented_campaign) return product;
    return withStoredPrice(product, this.buyer());
  });
  private readonly pickedModel = signal<Model | undefined>(undefined);
  /** Among several lines of the product, the page stays with the one that it has changed. */
  readonly ownLineId = signal<number | undefined>(undefined);
  /** The one that the customer has picked, else that of the product's line. */
  readonly referenceSelected = computed(() => {
    const product = this.product();
    const picked = this.pickedModel();
    if (picked || !this.fromCard()) return picked;
    const held = lineOf(this.cartService.carts(), product, { lineId: this.ownLineId() })?.line.reference;
    return held ? product.references?.find((model) => isModel(model, held)) : undefined;
  });
  /** A campaign's line carries none, so there a model makes no line of its own. */
  private readonly model = computed(() =>
    this.rules.place === 'campaignPage' && hasCampaignRules(this.product())
      ? undefined
      : this.referenceSelected(),
  );
  /** What was opened without a line, and without a model, is the product itself. */
  readonly wantedLine = computed<WantedLine>(() => ({
    model: this.model() ?? (this.fromCard() ? undefined : this.product()),
    lineId: this.ownLineId(),
  }));

  /** The product's line, for a page that was opened to change it. */
  readonly line = computed(() =>
    this.fromCard() ? lineOf(this.cartService.carts(), this.product(), this.wantedLine())?.line : undefined,
  );

  /** What the cart holds of the product, or is about to. */
  private readonly inCart = computed(() =>
    this.fromCard() ? this.cartChanges.quantityOf(productLine(this.product(), this.wantedLine())) : 0,
  );
  /** Where the counter stands before the customer touches it. It follows the cart, which may be read late. */
  private readonly start = computed(() => {
    const start = startQuantity(this.product(), this.rules.place);
    const carried = this.carried() % stepOf(this.product()) === 0 ? this.carried() : 0;
    return this.inCart() || Math.max(start, carried);
  });

  /** The one that is shown and sent. */
  readonly quantity = computed(() => {
    const ordered = this.ordered();
    const counted = this.counted();
    if (ordered) return ordered.quantity;
    if (counted === undefined && this.inCart()) return this.inCart();
    // Since he counted down, the cart may have lost more than is left.
    const wanted = Math.max(stepOf(this.product()), this.start() + (counted ?? 0));
    return capQuantity(this.product(), wanted, this.bounds()).quantity;
  });

  /** A seller's price is kept under the id by which the cart knows the product. */
  readonly asInCart = computed(() => ({
    ...this.product(),
    id: this.line()?.product.id ?? this.product().id,
  }));
  readonly customPrice = computed(() =>
    this.rules.detail
      ? this.priceVariationService.customPriceOf(this.asInCart(), this.cartService.carts())
      : undefined,
  );

  readonly terms = computed<Terms>(() => {
    const ordered = this.ordered();
    if (ordered) return ordered.terms;
    const product = this.product();
    const customPrice = this.customPrice();
    // The cart's line counts units.
    const inPackages = this.marketIsExternalSale() && !this.inCart();
    return {
      customPrice,
      storedPrice: this.lines.storedPriceFor(product, this.buyer(), customPrice),
      limits: this.limits(),
      packageSize: inPackages ? product.external_multiple || 1 : 1,
      onlyPackages: this.rules.packages,
    };
  });

  /** Stock and order limit, as the counter counts. */
  readonly bounds = computed<Bounds>(() => {
    const { stock, limit } = boundsOf(this.product());
    const most = (units?: number | null) => (units ?? null) && countOf(Number(units), this.terms());
    return { stock: most(stock), limit: most(limit) };
  });

  /** More of the product than the store has. While it is on the screen it joins the add. */
  readonly distributionCenterProduct = signal<DistributionCenterOffer | undefined>(undefined);
  readonly distributionCenterQuantity = signal(1);

  readonly loading = this.adding.busy;
  readonly action = computed(() => (this.loading() ? 'Adicionando...' : 'Adicionar'));

  constructor(
    private readonly productListItemService: ProductListItemService,
    private readonly productService: ProductService,
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly phoneVerification: PhoneNumberVerificationService,
    private readonly priceVariationService: PriceVariationService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly adds: AddingService,
    private readonly lines: LineQuantityService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly algolia: AlgoliaService,
    private readonly firebaseService: FirebaseService,
    private readonly taptic: HapticsService,
    private readonly toast: ToastService,
    private readonly overlay: LoadingService,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly route: ActivatedRoute,
    private readonly page: DestroyRef,
  ) {}

  /** What the screen that opened the page has put into its address. */
  get opener(): Params {
    return { ...this.route.snapshot.queryParams, ...this.route.snapshot.params };
  }

  get marketId(): MarketId {
    return this.buyer().market?.id ?? this.product().market;
  }

  /** When the page is made and whenever it comes to the top: Ionic keeps one page for an address. */
  enter(rules: PageRules): void {
    const product = this.productListItemService.takeProduct() ?? this.handed ?? this.record();
    this.rules = rules;
    this.left = false;
    this.fromCard.set('cart' in this.opener);
    if (product === this.handed) {
      // Whoever comes back after "Adicionar" sees what the cart holds by now.
      if (this.ordered()) this.counted.set(undefined);
      return this.ordered.set(undefined);
    }
    this.handed = product;
    this.open(product);
    this.carried.set(0);

    if (this.fromCard()) void this.readCarts().catch(logFailure('Carts'));
    if (rules.detail) {
      void this.priceVariationService.removeCustomPriceProducts();
      void this.readDetail(product).catch(logFailure('Product detail'));
    }
    if (rules.limits && hasCampaignRules(product)) void this.readLimits(product).catch(logFailure('Limits'));
    if (rules.searchEvent === 'click') this.tellSearch(product);
    void this.userService.checkUserIsPJ().then((isCompany) => this.typeUserIsPJ.set(!!isCompany));
  }

  /** Shows a product as it is given. The quantity stays, unless the product's line or its rules say otherwise. */
  open(product: Product): void {
    this.carried.set(this.quantity());
    this.record.set(product);
    const choices = [
      this.counted,
      this.ordered,
      this.pickedModel,
      this.ownLineId,
      this.limits,
      this.distributionCenterProduct,
    ];
    for (const choice of choices) choice.set(undefined);
  }

  chooseModel(model: Model): void {
    this.pickedModel.set(model);
  }

  onQuantityChange(quantity: number): void {
    if (!this.ordered()) this.counted.set(quantity - this.start());
  }

  onMaxQuantity(reached: boolean): void {
    if (!reached) return;
    this.tell(stockText);
    void this.asking.run(() => this.checkDistributionCenterStock().catch(logFailure('Distribution centre')));
  }

  onOrderPurchaseLimit(reached: boolean): void {
    if (reached) this.tell(capTexts.limit);
  }

  onCheckWholesaleQuantity(quantity: number): void {
    const product = this.product();
    if (!(quantity < product.wholesale_quantity)) return;
    if (capQuantity(product, Infinity, this.bounds()).quantity === 0) return this.onMaxQuantity(true);
    const minimum = `${product.wholesale_quantity} ${getTypeUnitsProduct(product)}`;
    const text = `A quantidade mínima para compra deste produto é de ${minimum}`;
    void this.toast.customToast('errorToast', text, 'top', 3000);
  }

  /** A failure is told by the queue of changes, and the page stays. */
  async addToCart(order: Order): Promise<void> {
    // The next page may be slow to come.
    if (this.left) return;
    const isHere = pageOfTap(this.router);
    const buyer = this.buyer();
    const product = this.product();
    const quantity = this.quantity();
    await this.adding.run(async () => {
      this.taptic.notification('success');
      if (!buyer.user?.phone_verified) return void this.phoneVerification.requestCodeValidation();
      if (this.customerChoice.asksFirst(buyer)) return;
      if (quantity < 1 && !this.distributionCenterProduct()) return this.onMaxQuantity(true);
      if (quantity > 0 && quantity < wholesaleMinimumOf(product))
        return this.onCheckWholesaleQuantity(quantity);

      this.ordered.set({ quantity, terms: this.terms() });
      const done = await this.send(order, buyer, product, quantity);
      const isShown = this.product().id === product.id;
      if (!done) return isShown ? this.ordered.set(undefined) : undefined;
      if (this.rules.searchEvent === 'conversion') this.tellSearch(product);
      void this.firebaseService.registerFirebaseEvent('add_to_cart', productEvent(product, quantity));
      if (isHere() && isShown) order.leave();
    });
  }

  /** Once only: an add that ends after the customer has gone back takes him nowhere. */
  async leave(way?: WayOut): Promise<void> {
    if (this.left || this.page.destroyed) return;
    this.left = true;
    if (!way) return this.navController.back();
    this.left = await (way.direction === 'back'
      ? this.navController.navigateBack(way.commands)
      : this.navController.navigateForward(way.commands, { replaceUrl: true, queryParams: way.queryParams }));
  }

  private async send(order: Order, buyer: Buyer, product: Product, quantity: number): Promise<boolean> {
    const terms = this.terms();
    const wanted = this.wantedLine();
    const reference = this.model()?.id ?? null;
    // A line that the page couldn't show yet is added to: an update would take its units away.
    const isHeld = this.inCart() > 0;
    const knowsLine = this.fromCard() && (this.cartService.cartsKnown() || isHeld);
    const offer = this.distributionCenterProduct();
    const model = this.rules.place === 'standardPage' ? { reference } : {};
    const ofCenter = offer
      ? [{ id: offer.id, quantity: this.distributionCenterQuantity(), additionals: [], ...model }]
      : [];
    // The change of a line can't carry services, so none are offered.
    const additionals = isHeld ? [] : await this.adds.askServices(product);
    if (!additionals) return false;
    const units = unitsOf(quantity, terms);
    const choice = { ...terms, quantity: units, additionals, reference };

    const find = (carts: Cart[]) => lineOf(carts, product, wanted);
    const wish = { product, choice, find, knowsLine };
    const about = productLine(product, wanted);
    // Only an update knows what the line will hold, by which the queue tells whether a lost request arrived.
    if (isHeld && quantity) {
      // Of a centre's goods the line tells nothing: they go before it, by themselves.
      if (offer && !(await this.addFromCenter(buyer, { products: ofCenter, ...order.addition })))
        return false;
      const update = sendOrder(this.cartService, this.lines, order, { ...wish, ofCenter: [] });
      return this.cartChanges.now({ buyer, about, quantity }, update);
    }
    const send = sendOrder(this.cartService, this.lines, order, { ...wish, ofCenter });
    const { beforeUpdate } = order;
    const complete: Send | undefined =
      beforeUpdate &&
      (async (_buyer, carts) => {
        const found = find(carts);
        if (found) await beforeUpdate(found.cart, found.line);
      });
    const contents = [quantity, reference, additionals, ofCenter];
    return this.cartChanges.once({ buyer, about, more: units }, contents, send, complete);
  }

  /** What is there leaves the screen, so that another try doesn't add it again. */
  private async addFromCenter(
    buyer: Buyer,
    addition: Pick<CartAddition, 'products' | 'is_main'>,
  ): Promise<boolean> {
    const about = productLine(addition.products[0]);
    const add = () => this.cartService.add(buyer, addition);
    const isAdded = await this.cartChanges.once({ buyer, about }, addition, add);
    if (isAdded) this.distributionCenterProduct.set(undefined);
    return isAdded;
  }

  private async readCarts(): Promise<void> {
    const buyer = this.buyer();
    await this.cartChanges.settled();
    await this.cartService.knownCarts(buyer);
  }

  private async readDetail(product: Product): Promise<void> {
    const detail = await this.productService.getProductDetail(product.id, product);
    if (this.record() === product) this.record.set(withDetail(product, detail));
  }

  private async readLimits(product: Product): Promise<void> {
    const ask = () =>
      this.productService.getCampaignUserLimit(product.barcode, product.campaignsData?.campaignNumber ?? '');
    if (this.rules.limits === 'unused') return void (await ask());
    const reading = ask().then((limits) => {
      if (this.handed === product) this.limits.set(limits);
    });
    await this.overlay.during(() => waitedFor(reading, patience), 'carregando...');
  }

  private async checkDistributionCenterStock(): Promise<void> {
    const product = this.product();
    const fromCenter = product.is_from_distribution_center || this.buyer().market?.is_distribution_center;
    if (fromCenter || this.marketIsExternalSale() || this.distributionCenterProduct()) return;
    const offer = await waitedFor(this.cartService.getDistributionCenterStock(product));
    const start = startQuantity(product, this.rules.place);
    if (this.product().id !== product.id || this.loading() || offer.amount_in_stock < start) return;
    this.distributionCenterQuantity.set(start);
    this.distributionCenterProduct.set(offer);
  }

  private tellSearch({ id }: Product): void {
    const { searchEvent } = this.rules;
    const name = searchEvent === 'click' ? 'eventNameProductCliked' : 'eventNameProductIntoCart';
    this.algolia.sendEvent(searchEvent, name, [id]).catch(logFailure('Search event'));
  }

  private tell(text: string): void {
    void this.toast.customToast('primaryToast', text, 'top', 4000, true);
  }
}
