import { computed, effect, Injectable, linkedSignal, resource, signal } from '@angular/core';
import { UserService } from '../account/user.service';
import type { Cart } from '../cart/cart.model';
import { CartChangesService } from '../cart/cart-changes.service';
import { CartService } from '../cart/cart.service';
import type { MissingProductAnswer } from '../cart/checkout-request.model';
import { AddressService } from '../location/address.service';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import { MarketTermsService } from '../markets/market-terms.service';
import type { Market } from '../markets/market.model';
import { failureOf } from '../shell/core/http-failure';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { lastValueOf, valueOf } from '../shell/core/read-value';
import { waitedFor } from '../shell/core/waited-for';
import { CampaignFreteService } from './campaign-frete.service';
import { KnownAnswer } from './known-answer';
import type { MostInstallments } from './payment.model';
import { PaymentService } from './payment.service';

/** In milliseconds: a read that the checkout can do without is given up long before its own limit. */
const optionalPatience = 15_000;

/** From the checkout's address. */
interface CheckoutOpening {
  marketId: string;
  cartId: string;
  exchangeProduct: MissingProductAnswer;
}

/**
 * All that a checkout reads from the servers, each as soon as what it needs is known. `market`, `cart`, `profile` and
 * `buyer` may be asked once `state` has been ready.
 */
@Injectable()
export class CheckoutReads {
  private readonly opened = signal<CheckoutOpening | undefined>(undefined);
  readonly opening = computed(() => loaded(this.opened()));

  // The store and who buys there

  private readonly basisRead = resource({
    params: this.opened,
    loader: ({ params }) => waitedFor(this.readBasis(params)),
  });
  private readonly basis = lastValueOf(this.basisRead);

  // The cart, its service fee and its instalments

  private readonly newestCart = new KnownAnswer(({ marketId, cartId }: CheckoutOpening) =>
    this.cartService.get(marketId, { cartId }).catch((reason) => this.emptiedCart(reason)),
  );
  private readonly serviceFee = new KnownAnswer((cart: [products: number, services: number]) =>
    this.cartService.getCartServiceTaxes(this.opening().marketId, ...cart),
  );
  private readonly cartRead = resource({
    params: this.opened,
    loader: ({ params }) => waitedFor(this.readCartAndFee(params)),
  });
  private readonly cartAndFee = lastValueOf(this.cartRead);
  /** Changes only when the goods do: a coupon asks for no fee again. */
  readonly goods = computed(() => (this.basis() && this.cartAndFee() ? goodsIn(this.cart()) : undefined));
  /** Known before the service fee is, so that the instalments are asked at the same time. */
  private readonly cartWithoutFee = signal<Cart | undefined>(undefined);
  private readonly mostInstallments = new KnownAnswer((_goods: string) =>
    this.paymentService.getInstallments(this.opening().marketId, loaded(this.cartWithoutFee())),
  );
  private readonly installmentsRead = resource({
    params: computed(() => {
      const cart = this.cartWithoutFee();
      return cart && goodsIn(cart);
    }),
    loader: async ({ params }): Promise<MostInstallments> =>
      (await this.mostInstallments.read(params, optionalPatience).catch(logFailure('Instalments'))) ?? {},
  });
  private readonly installments = lastValueOf(this.installmentsRead);
  readonly isReadingInstallments = this.installmentsRead.isLoading;

  readonly isLoaded = computed(() => !!this.basis() && !!this.cartAndFee() && !!this.installments());
  /** Closed: the cart has become an order, or was emptied. */
  readonly state = computed(() => {
    if (this.basisRead.isLoading()) return 'loading';
    if (valueOf(this.basisRead)?.isClosed) return 'closed';
    if (this.basisRead.error() || (this.cartRead.error() && !this.cartRead.isLoading())) return 'failed';
    if (!this.isLoaded() || !valueOf(this.cartRead)) return 'loading';
    return this.cart().items.length > 0 ? 'ready' : 'closed';
  });
  private readonly changesUnderWay = signal(0);
  /** While the cart is changed or read again, its amounts are those of before. */
  readonly isRereading = computed(() => this.changesUnderWay() > 0 || this.cartRead.isLoading());

  /** Of a store that books deliveries: its hours, and the customer's saved ones where they can be read. */
  readonly schedule = resource({
    params: () => {
      const market = this.basis()?.market;
      return market?.is_bookable_delivery || market?.is_salesforce_flow ? market.id : undefined;
    },
    loader: async ({ params: id }) => {
      const [hours, preference] = await Promise.all([
        waitedFor(this.marketTerms.getMarketSchedule(id)),
        optional('Preferred hours', this.marketTerms.getMarketSchedulePreference(id)),
      ]);
      return { hours, preference };
    },
  });

  private readonly newestMarket = linkedSignal(() => this.basis()?.market);
  readonly market = computed<Market>(() => {
    const market = loaded(this.newestMarket());
    return { ...market, ...valueOf(this.schedule)?.hours, id: market.id };
  });
  readonly cart = computed(() => loaded(this.cartAndFee()).cart);
  readonly serviceTax = computed(() => loaded(this.cartAndFee()).serviceTax);
  /** Empty when it can't be read. */
  readonly installmentApi = computed(() => this.installments() ?? {});
  /** Whether a partner's buyer may pay in person. In other stores he pays through a link. */
  readonly takesPaymentInPerson = computed(() => 'retirada' in this.installmentApi());
  readonly buyer = computed(() => loaded(this.basis()).buyer);
  /**
   * Of the customer whom a salesperson has chosen. Newer than that of `buyer`: each sale has the credit read again, and
   * the answer may come only during the next checkout.
   */
  readonly customerCredit = computed(() => this.visits.buyerAt(this.market().id).credit);
  private readonly newestProfile = linkedSignal(() => this.basis()?.profile);
  readonly profile = computed(() => loaded(this.newestProfile()));
  private readonly newestAddresses = linkedSignal(() => this.basis()?.addresses ?? []);
  readonly addresses = this.newestAddresses.asReadonly();
  /** The address for which an external-sale store was entered. */
  readonly externaAddress = computed(() => {
    const { market, externalAddressId } = this.basis() ?? {};
    return market?.is_external_sale ? this.addresses().find(({ id }) => id === externalAddressId) : undefined;
  });
  /** The partner programme is open to the user. */
  readonly areaOfSeller = computed(() => !!this.basis()?.areaOfSeller);

  private readonly freeShipping = new KnownAnswer((_goods: string) =>
    this.campaignFrete.getCampaignFrete(this.profile().cpf, this.cart(), this.opening().marketId),
  );
  private readonly freeShippingRead = resource({
    params: this.goods,
    loader: ({ params }) =>
      this.freeShipping.read(params, optionalPatience).catch(logFailure('Free shipping')),
  });
  readonly campaignFreteInfo = this.freeShippingRead.value.asReadonly();
  readonly isReadingFreeShipping = this.freeShippingRead.isLoading;
  /** Nobody knows whether the delivery is cheaper for this cart. */
  readonly lacksFreeShipping = computed(
    () => !!this.goods() && !this.isReadingFreeShipping() && !this.campaignFreteInfo(),
  );

  private readonly commissionRead = resource({
    params: () => (this.areaOfSeller() ? this.goods() : undefined),
    loader: () =>
      optional('Commission', this.cartService.getCartCommissionResume(this.market().id, this.cart().id)),
  });
  readonly commission = computed(() => this.commissionRead.value()?.total ?? 0);

  private readonly creditRead = resource({
    params: () => (this.isLoaded() && 'boleto_borcelo' in this.installmentApi() ? true : undefined),
    loader: () => {
      const { user } = this.buyer();
      const code = user?.id_bxcore || user?.external_sale_profile?.external_id;
      return optional('Credit', this.userService.getUserBalance(this.market().external_code ?? '', code));
    },
  });
  readonly billetUserBalance = this.creditRead.value.asReadonly();

  constructor(
    private readonly visits: VisitService,
    private readonly marketTerms: MarketTermsService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly paymentService: PaymentService,
    private readonly campaignFrete: CampaignFreteService,
    private readonly loading: LoadingService,
  ) {
    this.followFaceMatch();
  }

  open(opening: CheckoutOpening): void {
    this.opened.set(opening);
  }

  /** When the older of the cart and its service fee was asked for. */
  amountsFrom(): number {
    return Math.min(this.newestCart.askedAt, this.serviceFee.askedAt);
  }

  reload(): void {
    this.newestCart.forget();
    this.basisRead.reload();
    this.reloadAmounts();
    this.reloadInstallments();
  }

  /** The day on which the goods come may be another one by now. */
  async renewMarket(): Promise<void> {
    const market = await waitedFor(this.visits.complete(this.opening().marketId)).catch(logFailure('Store'));
    if (market) this.newestMarket.set(market);
  }

  reloadAmounts(): void {
    this.cartRead.reload();
    this.reloadFreeShipping();
  }

  reloadFreeShipping(): void {
    this.freeShippingRead.reload();
  }

  reloadInstallments(): void {
    this.installmentsRead.reload();
  }

  /** After a request that may have changed the cart's coupon, answered or not. Nothing is ordered until it is read. */
  reloadCart(): void {
    this.newestCart.forget();
    // A running read, which may have been sent before the change, isn't reloaded: a new record starts another.
    if (!this.cartRead.reload()) this.opened.update((opening) => opening && { ...opening });
  }

  /** Follows a request about the coupon to its end, also when its sheet or its step is left meanwhile. */
  async changeCart(request: Promise<unknown>): Promise<void> {
    this.changesUnderWay.update((count) => count + 1);
    try {
      await this.loading.untilAnswered(() => request);
    } finally {
      this.reloadCart();
      this.changesUnderWay.update((count) => count - 1);
    }
  }

  async reloadAddresses(): Promise<void> {
    const list = await optional('Addresses', this.addressService.get(this.market().id));
    if (list) this.newestAddresses.set(list.results);
  }

  private async readBasis({ marketId, cartId }: CheckoutOpening) {
    const isKnown = this.visits.isIn(marketId);
    const readingMarket = this.visits.complete(marketId);
    // An app that starts on this page knows who buys where only once it has the store.
    const knowingMarket: Promise<unknown> = isKnown ? Promise.resolve() : readingMarket;
    const findingBuyer = knowingMarket.then(() => this.visits.buyerAt(marketId));
    const [market, buyer, carts, profile, addresses, externalAddressId, programme] = await Promise.all([
      readingMarket,
      findingBuyer,
      findingBuyer.then((buyer) => this.readCarts(buyer)),
      this.userService.getProfile(),
      this.addressService.get(marketId),
      this.addressService.getExternalMarketAddress(marketId),
      this.userService.getStorageSocinda(),
    ]);
    if (buyer.lacksCustomer) throw new Error('A salesperson checks out before choosing a customer');
    // The cart may have been ordered just before the app was closed. Asked by its id, it would still look open.
    const isClosed = !!buyer.user && !!carts && !carts.some(({ id }) => String(id) === cartId);
    if (isClosed) void this.cartService.removeCartFromStorage(cartId);
    return {
      market,
      buyer,
      isClosed,
      profile,
      addresses: addresses.results,
      externalAddressId,
      areaOfSeller: programme?.c2c_enabled,
    };
  }

  /** Only this list tells whose a cart is: a salesperson can't sell without it, everybody else can. */
  private readCarts(buyer: Buyer): Promise<Cart[] | undefined> {
    const read = this.cartService.knownCarts(buyer);
    return buyer.isSeller && buyer.customer ? read : optional('Carts', read);
  }

  private async readCartAndFee(opening: CheckoutOpening) {
    // What the customer has changed in the store may still be on its way into the cart.
    await this.cartChanges.settled();
    const cart = await this.newestCart.read(opening);
    this.cartWithoutFee.set(cart);
    const { value: serviceTax } = await this.serviceFee.read([cart.total_price, cart.total_additionals]);
    return { cart, serviceTax };
  }

  /** The server has no cart any more that this checkout has already shown: it was emptied on another device. */
  private emptiedCart(reason: unknown): Cart {
    if (!this.isLoaded() || failureOf(reason).status !== 404) throw reason;
    return { ...this.cart(), items: [] };
  }

  /** A face check that is under way ends on the server, which only a new read of the profile tells. */
  private followFaceMatch(): void {
    effect((onCleanup) => {
      if (!this.basis()?.profile.facematch_progress) return;
      const poll = setInterval(() => {
        this.userService.getProfile().then((profile) => {
          this.newestProfile.set(profile);
          if (profile.facematch_progress?.in_progress === false) clearInterval(poll);
        }, logFailure('Face check'));
      }, 3000);
      onCleanup(() => clearInterval(poll));
    });
  }
}

function optional<T>(what: string, read: Promise<T>): Promise<T | undefined> {
  return waitedFor(read, optionalPatience).catch(logFailure(what));
}

function goodsIn({ id, total_price, total_additionals, total_weight }: Cart): string {
  return [id, total_price, total_additionals, total_weight].join();
}

function loaded<T>(value: T | undefined): T {
  if (value === undefined) throw new Error('The checkout is asked before it has loaded');
  return value;
}
