import { computed, effect, Injectable, Injector, linkedSignal, resource, signal } from '@angular/core';
import { Router } from '@angular/router';
import type { User } from '../account/user.model';
import { UserService } from '../account/user.service';
import { CartService } from '../cart/cart.service';
import type { MissingProductAnswer } from '../cart/checkout-request.model';
import { AddressService } from '../location/address.service';
import { VisitService } from '../markets/visit.service';
import { MarketTermsService } from '../markets/market-terms.service';
import type { Market, MarketSchedule } from '../markets/market.model';
import { failureOf } from '../shell/core/http-failure';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { once } from '../shell/core/once';
import { pageOfTap, whileHere } from '../shell/core/page-of-tap';
import { isAwaited, lastValueOf, valueOf } from '../shell/core/read-value';
import { unasked } from '../shell/core/unasked';
import { longestWait, patience, waitedFor } from '../shell/core/waited-for';
import { within } from '../shell/core/within';
import { CampaignFreteService } from './campaign-frete.service';
import { type CartAddress, goodsIn, OpenCartService } from './open-cart.service';
import type { FreeShipping } from './order.model';
import { PaymentService } from './payment.service';

/** From the checkout's address. */
interface CheckoutOpening extends CartAddress {
  exchangeProduct: MissingProductAnswer;
}

interface DeliverySchedule {
  hours: MarketSchedule;
  /** The customer's saved hours. */
  preference?: MarketSchedule;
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

  readonly marketRead = resource({
    params: () => this.opened()?.marketId,
    loader: ({ params }) => waitedFor(this.visits.complete(params)),
  });
  private readonly newestMarket = lastValueOf(this.marketRead);
  private readonly basisRead = resource({
    params: this.opened,
    loader: ({ params }) => waitedFor(this.readBasis(params)),
  });
  private readonly newestBasis = lastValueOf(this.basisRead);
  private readonly basis = computed(() => {
    const market = this.newestMarket();
    const basis = this.newestBasis();
    return market && basis && { ...basis, market };
  });
  readonly addressesRead = resource({
    params: () => this.opened()?.marketId,
    loader: async ({ params }) => (await waitedFor(this.addressService.get(params))).results,
  });
  private readonly newestAddresses = lastValueOf(this.addressesRead);

  // The cart, its service fee and its instalments

  /** Counts what may have changed the cart. A read that was sent before the last of it gives way to a newer. */
  private readonly cartChange = signal(0);
  /** Null once the cart has become an order, or was emptied. */
  readonly cartRead = resource({
    params: () => {
      const opening = this.opened();
      return opening && { ...opening, change: this.cartChange() };
    },
    loader: ({ params }) => waitedFor(this.carts.find(params)),
  });
  private readonly newestCart = lastValueOf(this.cartRead);
  /** As the phone knows it until the server has answered, so that fees are asked for beside the cart. */
  private readonly likelyCart = computed(
    () =>
      this.newestCart() ?? this.cartService.carts().find(({ id }) => String(id) === this.opened()?.cartId),
  );
  /** Changes only when the goods do: a coupon asks for no fee again. */
  private readonly goodsInCart = computed(() => {
    const cart = this.likelyCart();
    return cart ? goodsIn(cart) : undefined;
  });
  /** For what needs the store and the customer, too. */
  readonly goods = computed(() => (this.basis() ? this.goodsInCart() : undefined));
  readonly serviceFeeRead = resource({
    params: this.goodsInCart,
    loader: async () => {
      const { total_price, total_additionals } = this.cart();
      const { marketId } = this.opening();
      const read = this.cartService.getCartServiceTaxes(marketId, total_price, total_additionals);
      return (await waitedFor(read)).value;
    },
  });
  private readonly serviceFee = lastValueOf(this.serviceFeeRead);
  readonly installmentsRead = resource({
    params: this.goodsInCart,
    loader: () => waitedFor(this.paymentService.getInstallments(this.opening().marketId, this.cart())),
  });
  /** Undefined until they are known. */
  readonly installmentApi = lastValueOf(this.installmentsRead, this.goodsInCart).asReadonly();

  /** The checkout waits for the first answer only, whatever it says: many a sale needs no address. */
  private readonly hasAddressAnswer = linkedSignal<boolean, boolean>({
    source: () => !!this.opened() && !this.addressesRead.isLoading(),
    computation: (hasEnded, previous) => hasEnded || !!previous?.value,
  });
  /** The instalments are waited for only by who needs them, with `readInstallments`. */
  readonly isLoaded = computed(
    () =>
      !!this.basis() &&
      (this.hasAddressAnswer() || this.newestMarket()?.has_delivery === false) &&
      !!this.newestCart() &&
      this.serviceFee() !== undefined,
  );
  readonly state = computed(() => {
    if (this.basisRead.isLoading()) return 'loading';
    if (valueOf(this.cartRead) === null || this.newestCart()?.items.length === 0) return 'closed';
    // Until the server's cart is there, the fee may be that of another one.
    const fees = this.newestCart() ? [this.serviceFeeRead] : [];
    const needed = [
      this.basisRead,
      this.cartRead,
      ...fees,
      ...(this.newestMarket() ? [] : [this.marketRead]),
    ];
    if (needed.some((read) => read.error() && !read.isLoading())) return 'failed';
    return this.isLoaded() ? 'ready' : 'loading';
  });
  private readonly changesUnderWay = signal(0);
  /** The cart is being changed, and shows the amounts of before. */
  readonly isChanging = computed(
    () => this.changesUnderWay() > 0 || isAwaited(this.cartRead) || isAwaited(this.serviceFeeRead),
  );

  /** Of a store that books deliveries: its hours, and the customer's saved ones where they can be read. */
  readonly schedule = resource({
    params: () => {
      const market = this.basis()?.market;
      return market?.is_bookable_delivery || market?.is_salesforce_flow ? market.id : undefined;
    },
    loader: async ({ params: id }): Promise<DeliverySchedule> => {
      const [hours, preference] = await Promise.all([
        waitedFor(this.marketTerms.getMarketSchedule(id)),
        optional('Preferred hours', this.marketTerms.getMarketSchedulePreference(id), patience),
      ]);
      // A store may offer hours only since the customer has saved them: they stay where they can't be read again.
      return { hours, preference: preference ?? this.newestSchedule()?.preference };
    },
  });
  readonly newestSchedule = lastValueOf(this.schedule).asReadonly();

  readonly market = computed<Market>(() => {
    const market = loaded(this.newestMarket());
    return { ...market, ...this.newestSchedule()?.hours, id: market.id };
  });
  readonly cart = computed(() => loaded(this.likelyCart()));
  readonly serviceTax = computed(() => loaded(this.serviceFee()));
  /** Whether a partner's buyer may pay in person. In other stores he pays through a link. */
  readonly takesPaymentInPerson = computed(() => 'retirada' in (this.installmentApi() ?? {}));
  readonly buyer = computed(() => loaded(this.basis()).buyer);
  /**
   * Of the customer whom a salesperson has chosen. Newer than that of `buyer`: each sale has the credit read again, and
   * the answer may come only during the next checkout.
   */
  readonly customerCredit = computed(() => this.visits.buyerAt(this.market().id).credit);
  private readonly newestProfile = linkedSignal(() => this.newestBasis()?.profile);
  readonly profile = computed(() => loaded(this.newestProfile()));
  readonly addresses = computed(() => this.newestAddresses() ?? []);
  /** The address for which an external-sale store was entered. */
  readonly externaAddress = computed(() => {
    const { market, externalAddressId } = this.basis() ?? {};
    return market?.is_external_sale ? this.addresses().find(({ id }) => id === externalAddressId) : undefined;
  });
  /** The partner programme is open to the user. */
  readonly areaOfSeller = computed(() => !!this.basis()?.areaOfSeller);

  readonly freeShippingRead = resource({
    params: this.goods,
    loader: () =>
      optional(
        'Free shipping',
        this.campaignFrete.getCampaignFrete(this.profile().cpf, this.cart(), this.opening().marketId),
      ),
  });
  private readonly newestFreeShipping = lastValueOf(this.freeShippingRead, this.goods);
  readonly campaignFreteInfo = this.newestFreeShipping.asReadonly();
  /** The answer that the last refused order has sent. */
  private refusedFreeShipping?: FreeShipping;
  /** Nobody knows whether the delivery is cheaper for this cart. */
  readonly lacksFreeShipping = computed(
    () => !!this.goods() && !this.freeShippingRead.isLoading() && !this.campaignFreteInfo(),
  );

  private readonly commissionBasis = computed(() => (this.areaOfSeller() ? this.goods() : undefined));
  readonly commissionRead = resource({
    params: this.commissionBasis,
    loader: () =>
      optional('Commission', this.cartService.getCartCommissionResume(this.market().id, this.cart().id)),
  });
  private readonly newestCommission = lastValueOf(this.commissionRead, this.commissionBasis);
  /** Undefined until it is known. Only who is in the partner programme earns one. */
  readonly commission = computed(() => (this.areaOfSeller() ? this.newestCommission()?.total : 0));

  private readonly creditRead = resource({
    params: () => (this.isLoaded() && 'boleto_borcelo' in (this.installmentApi() ?? {}) ? true : undefined),
    loader: () => {
      const { user } = this.buyer();
      const code = user?.id_bxcore || user?.external_sale_profile?.external_id;
      return waitedFor(this.userService.getUserBalance(this.market().external_code ?? '', code));
    },
  });
  readonly billetUserBalance = computed(() => valueOf(this.creditRead));
  /** What could not be read, so that nobody knows whether the customer may pay by bank slip. */
  readonly missingTerms = computed(() =>
    [...(this.installmentApi() ? [] : [this.installmentsRead]), this.creditRead].filter((read) => {
      const failure = read.error();
      return !!failure && !failureOf(failure).isFinal && !read.isLoading();
    }),
  );

  constructor(
    private readonly visits: VisitService,
    private readonly marketTerms: MarketTermsService,
    private readonly cartService: CartService,
    private readonly carts: OpenCartService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly paymentService: PaymentService,
    private readonly campaignFrete: CampaignFreteService,
    private readonly loading: LoadingService,
    private readonly router: Router,
    private readonly injector: Injector,
  ) {
    this.followFaceMatch();
  }

  open(opening: CheckoutOpening): void {
    this.opened.set(opening);
  }

  reload(): void {
    this.reloadCart();
    const others = [
      this.marketRead,
      this.basisRead,
      this.addressesRead,
      this.serviceFeeRead,
      this.installmentsRead,
      this.schedule,
      this.freeShippingRead,
      this.commissionRead,
      this.creditRead,
    ];
    for (const read of others) read.reload();
  }

  /**
   * For who needs the instalments to go on: asks again where they couldn't be read, and ends once they are there or
   * can't be had. False where the customer has left meanwhile.
   */
  async readInstallments(limit = longestWait): Promise<boolean> {
    if (this.installmentApi()) return true;
    this.installmentsRead.reload();
    const isHere = pageOfTap(this.router);
    const answered = once(() => !this.installmentsRead.isLoading(), this.injector);
    const reading = within(limit, whileHere(this.router, isHere, answered));
    await this.loading.unlessSoon(reading, 'Carregando...').catch(logFailure('Instalments'));
    return isHere();
  }

  /** See `OrderDraft.noteRefusal`. */
  noteRefusal(): void {
    const campaign = this.campaignFreteInfo();
    // It may have ended. It goes once it was refused twice and couldn't be read in between.
    if (campaign === this.refusedFreeShipping) this.newestFreeShipping.set(undefined);
    this.refusedFreeShipping = campaign;
    for (const read of [this.schedule, this.creditRead, this.freeShippingRead]) read.reload();
  }

  /** After a request that may have changed the cart's coupon, answered or not. Nothing is ordered until it is read. */
  reloadCart(): void {
    this.cartChange.update((count) => count + 1);
  }

  /** Follows a request about the coupon to its end, also when its sheet or its step is left meanwhile. */
  async changeCart(request: Promise<unknown>): Promise<void> {
    const buyer = this.buyer();
    const before = this.cartService.cartsOf(buyer);
    this.changesUnderWay.update((count) => count + 1);
    try {
      await this.loading.untilAnswered(() => request);
      this.cartService.expectChange(buyer, before);
    } finally {
      this.reloadCart();
      this.changesUnderWay.update((count) => count - 1);
    }
  }

  private async readBasis({ marketId }: CheckoutOpening) {
    const [buyer, profile, externalAddressId, programme] = await Promise.all([
      this.carts.buyerAt(marketId),
      this.readProfile(),
      this.addressService.getExternalMarketAddress(marketId),
      this.userService.getStorageSocinda(),
    ]);
    return { buyer, profile, externalAddressId, areaOfSeller: programme?.c2c_enabled };
  }

  /** Without an answer, the record on the phone will do. */
  private async readProfile(): Promise<Partial<User>> {
    const profile = await optional('Profile', this.userService.getProfile(), patience);
    return profile ?? (await this.userService.getCurrentUser()) ?? {};
  }

  /** A face check that is under way ends on the server, which only a new read of the profile tells. */
  private followFaceMatch(): void {
    effect((onCleanup) => {
      if (!this.basis()?.profile.facematch_progress) return;
      const poll = setInterval(() => {
        unasked(() => this.userService.getProfile()).then((profile) => {
          this.newestProfile.set(profile);
          if (profile.facematch_progress?.in_progress === false) clearInterval(poll);
        }, logFailure('Face check'));
      }, 3000);
      onCleanup(() => clearInterval(poll));
    });
  }
}

function optional<T>(what: string, read: Promise<T>, limit?: number): Promise<T | undefined> {
  return waitedFor(read, limit).catch(logFailure(what));
}

function loaded<T>(value: T | undefined): T {
  if (value === undefined) throw new Error('The checkout is asked before it has loaded');
  return value;
}
