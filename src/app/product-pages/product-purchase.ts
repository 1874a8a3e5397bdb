import { computed, Injectable, linkedSignal, signal, type WritableSignal } from '@angular/core';
import { ActivatedRoute, type Params } from '@angular/router';
import { UserService } from '../account/user.service';
import { CartChangesService } from '../cart/cart-changes.service';
import { hasCampaignRules } from '../cart/cart-entries';
import { CartService } from '../cart/cart.service';
import { productLine } from '../cart/change-subject';
import { isModel, lineOf, type WantedLine } from '../cart/line-of';
import { LineQuantityService } from '../cart/line-quantity.service';
import type { Terms } from '../cart/quote';
import type { MarketId } from '../markets/market.model';
import { VisitService } from '../markets/visit.service';
import { AlgoliaService } from '../products/algolia.service';
import { PriceVariationService } from '../products/price-variation.service';
import { ProductListItemService } from '../products/product-list-item.service';
import type { CampaignLimits, Product } from '../products/product.model';
import { ProductService } from '../products/product.service';
import { withStoredPrice } from '../products/stored-price';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { patience, waitedFor } from '../shell/core/waited-for';
import type { PageRules } from './page-rules';
import type { Model } from './parts/select-custom.component';
import type { Order } from './product-order.service';
import { ProductQuantity } from './product-quantity';
import { withDetail } from './with-detail';

/**
 * What the customer is about to buy on a product page: the product, its model, how much of it, and on which terms.
 * `ProductActions` does what he asks for.
 *
 * The product goes through six stages, each made from the one before:
 * 1. `handed`: as the screen before gave it;
 * 2. `opened`: on this page, where the customer may open another one in its place;
 * 3. `record`: with its detail, once that is read;
 * 4. `product`: as it is shown, at this buyer's price;
 * 5. `asInCart`: under the id by which the cart knows it;
 * 6. `ordered`: as it was at the tap on "Adicionar".
 */
@Injectable()
export class ProductPurchase {
  /** Those of the page, from `enter` on. */
  readonly rules = signal<PageRules>({ place: 'standardPage', searchEvent: 'click' });
  private handed: Product | null = null;
  /** A new object each time, so that choices lapse even when the same product comes again. */
  // A route's guard sees to it that there is a product from the start.
  private readonly opened = signal({ product: this.productListItemService.selectedProduct()! });
  private readonly record = linkedSignal(() => this.opened().product);

  readonly buyer = this.visits.buyer;
  readonly marketIsExternalSale = computed(() => !!this.buyer().market?.is_external_sale);
  /** A cashback store only shows its products. */
  readonly marketCashback = computed(() => !!this.buyer().market?.is_cashback);
  readonly typeUserIsPJ = signal(!!this.buyer().user?.company?.cnpj);

  readonly product = computed(() => {
    const record = this.record();
    const product = { ...record, gallery: [...record.gallery].sort((a, b) => a.order - b.order) };
    if (product.is_vendaro_campaign || product.is_segmented_campaign) return product;
    return withStoredPrice(product, this.buyer());
  });

  /** A page that was opened from a product's card changes the product's line in the cart. Any other one only adds. */
  private readonly fromCard = signal(false);
  private readonly pickedModel = this.untilNextProduct<Model>();
  /** Among several lines of the product, the page stays with the one that it has changed. */
  readonly ownLineId = this.untilNextProduct<number>();
  /** The model that the customer has picked, else that of the product's line. */
  readonly referenceSelected = computed(() => {
    const product = this.product();
    const picked = this.pickedModel();
    if (picked || !this.fromCard()) return picked;
    const held = lineOf(this.cartService.carts(), product, { lineId: this.ownLineId() })?.line.reference;
    return held ? product.references?.find((model) => isModel(model, held)) : undefined;
  });
  /** The model as the product's line names it: the line of a campaign names none. */
  private readonly lineModel = computed(() => {
    const isOfCampaign = this.rules().place === 'campaignPage' && hasCampaignRules(this.product());
    return isOfCampaign ? undefined : this.referenceSelected();
  });
  /**
   * While no model is chosen, a page from a card is about whichever line the product has, and one that only adds
   * about the line without a model.
   */
  readonly wantedLine = computed<WantedLine>(() => {
    const withoutModel = this.fromCard() ? undefined : this.product();
    return { model: this.lineModel() ?? withoutModel, lineId: this.ownLineId() };
  });
  /** The product's line, for a page that changes it. */
  readonly line = computed(() =>
    this.fromCard() ? lineOf(this.cartService.carts(), this.product(), this.wantedLine())?.line : undefined,
  );
  /** What that line holds, or is about to. */
  private readonly inCart = computed(() =>
    this.fromCard() ? this.cartChanges.quantityOf(productLine(this.product(), this.wantedLine())) : 0,
  );

  /** A seller's price is kept under this id. */
  readonly asInCart = computed(() => ({
    ...this.product(),
    id: this.line()?.product.id ?? this.product().id,
  }));
  readonly customPrice = computed(() =>
    this.rules().detail
      ? this.priceVariationService.customPriceOf(this.asInCart(), this.cartService.carts())
      : undefined,
  );
  private readonly limits = this.untilNextProduct<CampaignLimits>();

  /** From "Adicionar" on the page shows what was ordered, whatever the cart holds meanwhile. */
  readonly ordered = this.untilNextProduct<Order>();
  readonly terms = computed<Terms>(() => {
    const ordered = this.ordered();
    if (ordered) return ordered.terms;
    const product = this.product();
    const customPrice = this.customPrice();
    // The cart's line counts units.
    const countsPackages = this.marketIsExternalSale() && !this.inCart();
    return {
      customPrice,
      storedPrice: this.lines.storedPriceFor(product, this.buyer(), customPrice),
      limits: this.limits(),
      packageSize: countsPackages ? product.external_multiple || 1 : 1,
      onlyPackages: this.rules().packages,
    };
  });
  private readonly counter = new ProductQuantity(this.product, this.inCart, this.terms, this.rules);
  readonly bounds = this.counter.bounds;
  /** The quantity that is shown and sent. */
  readonly quantity = computed(() => this.ordered()?.quantity ?? this.counter.quantity());

  readonly adding = oneAtATime();
  readonly loading = this.adding.busy;
  readonly action = computed(() => (this.loading() ? 'Adicionando...' : 'Adicionar'));

  constructor(
    private readonly productListItemService: ProductListItemService,
    private readonly productService: ProductService,
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly priceVariationService: PriceVariationService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly lines: LineQuantityService,
    private readonly algolia: AlgoliaService,
    private readonly overlay: LoadingService,
    private readonly route: ActivatedRoute,
  ) {}

  /** What the screen that opened the page has put into its address. */
  get opener(): Params {
    return { ...this.route.snapshot.queryParams, ...this.route.snapshot.params };
  }

  get marketId(): MarketId {
    return this.buyer().market?.id ?? this.product().market;
  }

  enter(rules: PageRules): void {
    const product = this.productListItemService.takeProduct() ?? this.handed ?? this.record();
    this.rules.set(rules);
    this.fromCard.set('cart' in this.opener);
    if (product === this.handed) {
      // Whoever comes back after "Adicionar" sees what the cart holds by now.
      if (this.ordered()) this.counter.restart();
      this.ordered.set(undefined);
      return;
    }
    this.handed = product;
    this.show(product, 0);

    if (this.fromCard()) void this.readCarts().catch(logFailure('Carts'));
    if (rules.detail) {
      void this.priceVariationService.removeCustomPriceProducts();
      void this.readDetail(product).catch(logFailure('Product detail'));
    }
    if (rules.limits && hasCampaignRules(product)) void this.readLimits(product).catch(logFailure('Limits'));
    if (rules.searchEvent === 'click')
      this.algolia
        .sendEvent('click', 'eventNameProductCliked', [product.id])
        .catch(logFailure('Search event'));
    void this.userService.checkUserIsPJ().then((isCompany) => this.typeUserIsPJ.set(!!isCompany));
  }

  /** Shows another product in place of this one, just as it is given. */
  open(product: Product): void {
    this.show(product, this.quantity());
  }

  chooseModel(model: Model): void {
    this.pickedModel.set(model);
  }

  onQuantityChange(quantity: number): void {
    if (!this.ordered()) this.counter.countTo(quantity);
  }

  /** What a tap on "Adicionar" would order at this moment. */
  order(): Order {
    return {
      buyer: this.buyer(),
      product: this.product(),
      quantity: this.quantity(),
      terms: this.terms(),
      reference: this.lineModel()?.id ?? null,
      line: this.wantedLine(),
      isInCart: this.inCart() > 0,
    };
  }

  /** For a choice that lapses as soon as the page shows another product. */
  untilNextProduct<T>(): WritableSignal<T | undefined> {
    return linkedSignal({ source: this.opened, computation: (): T | undefined => undefined });
  }

  private show(product: Product, quantity: number): void {
    this.opened.set({ product });
    this.counter.restartWith(quantity);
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
    const { barcode, campaignsData } = product;
    const reading = this.productService.getCampaignUserLimit(barcode, campaignsData?.campaignNumber ?? '');
    if (this.rules().limits === 'unused') {
      await reading;
      return;
    }
    const taking = reading.then((limits) => {
      if (this.handed === product) this.limits.set(limits);
    });
    // The product can be bought without them, and they count when they come later, too.
    await this.overlay.during(() => waitedFor(taking, patience), 'carregando...');
  }
}
