import { computed, DestroyRef, Injectable, Injector, linkedSignal, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { UserService } from '../../account/user.service';
import { CartChangesService } from '../../cart/cart-changes.service';
import { CartService } from '../../cart/cart.service';
import type { Confirmation } from '../../checkout/confirmation';
import { KnownAnswer } from '../../checkout/known-answer';
import { type OrderRecord, type Purchase, PurchaseService } from '../../checkout/purchase.service';
import { calcTotal } from '../../checkout/totals';
import { PlatformService } from '../../device/platform.service';
import type { Buyer } from '../../markets/buyer';
import type { MarketId } from '../../markets/market.model';
import { VisitService } from '../../markets/visit.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { failureOf } from '../../shell/core/http-failure';
import { once } from '../../shell/core/once';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';

/** The cart that the page's address names. */
interface CartAddress {
  marketId: string;
  cartId: string;
}

interface BuyersCart {
  marketId: MarketId;
  cartId: number | string;
  buyer: Buyer;
}

/** What the service fee depends on. Products and services are amounts in reais. */
interface PricedGoods {
  marketId: MarketId;
  products: number;
  services: number;
}

interface WholesalePurchase<T>
  extends OrderRecord<T>, Pick<Purchase<T>, 'cleanUp' | 'leadOn' | 'message' | 'placedText'> {
  /** The payment as the screen shows it, and the request that follows. */
  confirm: () => { payment: unknown; send: () => Promise<T> };
  /** What another total may change of the payment is on its way. */
  isReadingPayment?: () => boolean;
}

const failedText = 'Houve um problema ao tentar finalizar o pedido, verifique as informações de pagamento';

/**
 * What the two checkouts of a distribution centre have in common, the salesperson's and the customer's own: the cart
 * with its customer and its total, the three steps, and the order. Each page provides one for itself.
 */
@Injectable()
export class WholesaleCheckout {
  private readonly address = signal<CartAddress | undefined>(undefined);
  private readonly reading = resource({
    params: this.address,
    loader: ({ params }) => waitedFor(this.readVisit(params)),
  });
  /** What was read when the page was entered: another record each time. */
  readonly visit = computed(() => valueOf(this.reading));
  /** Undefined once the cart was ordered or emptied. */
  private readonly cartRead = new KnownAnswer(async ({ marketId, cartId, buyer }: BuyersCart) => {
    const [cart, isListed] = await Promise.all([
      this.cartService.get(marketId, { cartId, onlyMain: true }).catch(undefinedIfGone),
      // Read by its id, a cart that was ordered, or another customer's, looks like any open one.
      this.purchaseService.isListed(buyer, cartId),
    ]);
    return isListed ? cart : undefined;
  });
  private readonly newestCart = linkedSignal(() => this.visit()?.cart);
  /** The visit with its cart as it was read last. */
  readonly loaded = computed(() => {
    const visit = this.visit();
    const cart = this.newestCart();
    return visit && cart && { ...visit, cart };
  });
  /** `loaded` for the steps, which show only once everything is there. */
  readonly basis = computed(() => {
    const loaded = this.loaded();
    if (!loaded) throw new Error('The checkout is asked before it has loaded');
    return loaded;
  });

  readonly state = computed(() => {
    const cart = this.visit()?.cart;
    return cart && this.purchaseService.isLate(cart.id) ? 'confirming' : this.cartState();
  });
  private readonly cartState = computed(() => {
    if (this.visit()) return this.newestCart()?.items.length ? 'ready' : 'closed';
    return this.reading.error() && !this.reading.isLoading() ? 'failed' : 'loading';
  });

  /**
   * Null for a customer without credit. It follows the store's visit: what the last sale has left of the credit may be
   * known only after this checkout has opened.
   */
  readonly balance = computed(() => {
    const { credit } = this.visits.buyerAt(this.basis().market.id);
    return this.userService.hasBalance(credit) ? credit : null;
  });

  private readonly serviceFee = new KnownAnswer((goods: PricedGoods) =>
    this.cartService.getCartServiceTaxes(goods.marketId, goods.products, goods.services),
  );
  readonly taxes = resource({
    params: this.loaded,
    loader: ({ params: { market, cart } }) =>
      this.serviceFee.read({
        marketId: market.id,
        products: cart.total_price,
        services: cart.total_additionals,
      }),
  });
  /** Without the service fee until that is known. Nothing is ordered before. */
  readonly totals = computed(() => calcTotal(this.basis().cart, { serviceTax: valueOf(this.taxes)?.value }));

  readonly step = this.choice<1 | 2 | 3>(1);
  /** What is said of the last order while no answer has confirmed it. */
  readonly unconfirmed = this.choice<string | undefined>(undefined);
  readonly platform = this.platformService.orderCode;
  private readonly placing = oneAtATime();

  constructor(
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly purchaseService: PurchaseService,
    private readonly alertsService: AlertsService,
    private readonly platformService: PlatformService,
    private readonly injector: Injector,
    private readonly life: DestroyRef,
    personalData: PersonalDataService,
  ) {
    // Ionic keeps the page under the sign-in pages, where it must hold nothing of the user who left.
    personalData.forgotten$.pipe(takeUntilDestroyed()).subscribe(() => this.address.set(undefined));
  }

  /** Reads everything for a visit of the page. */
  open(address: CartAddress): void {
    this.address.set(address);
  }

  retry(): void {
    this.reading.reload();
  }

  /** A signal for something that the buyer chooses. Each visit of the page starts with `initial` again. */
  choice<T>(initial: T) {
    return linkedSignal<unknown, T>({ source: this.visit, computation: () => initial });
  }

  /** The server's answer to the placed order; undefined when the screen says why there is none. */
  place<T>({ confirm, isReadingPayment, ...purchase }: WholesalePurchase<T>): Promise<T | undefined> {
    const { cart, buyer } = this.basis();
    return this.placing.run(async () => {
      this.unconfirmed.set(undefined);
      const placing = await this.purchaseService.place({
        ...purchase,
        cartId: cart.id,
        review: {
          confirm: () => (this.cartState() === 'ready' ? this.confirmation(confirm()) : undefined),
          amountsFrom: () =>
            this.taxes.isLoading() ? 0 : Math.min(this.cartRead.askedAt, this.serviceFee.askedAt),
          readAgain: () => this.readAmounts(isReadingPayment),
        },
        find: () => this.purchaseService.find(buyer, cart.id, purchase),
        failedText,
        isUnlisted: purchase.isSale,
        screen: this.life,
      });
      if (placing.outcome === 'placed') return placing.answer;
      if (placing.outcome === 'failed') {
        this.step.set(1);
        void this.alertsService.showToast(placing.text);
      } else if ('text' in placing) this.unconfirmed.set(placing.text);
      return undefined;
    });
  }

  private confirmation<T>({ payment, send }: { payment: unknown; send: () => Promise<T> }): Confirmation<T> {
    const total = this.taxes.hasValue() ? this.totals().display_total : undefined;
    const goods = this.basis().cart.items.map(({ product, quantity }) => [product.id, quantity]);
    return { says: { total, goods, payment }, send };
  }

  /** Reads again all that the total depends on, and ends once the screen shows it. */
  private async readAmounts(isReadingPayment = () => false): Promise<void> {
    const visit = this.visit();
    const { market, cart, buyer } = this.basis();
    const newest = await this.cartRead.read({ marketId: market.id, cartId: cart.id, buyer });
    // By now the page may have been entered anew, which reads everything by itself.
    // A cart that is gone stays as an empty one, which closes the checkout.
    if (this.visit() === visit) this.newestCart.set({ ...cart, items: [], ...newest });
    await once(() => !this.taxes.isLoading() && !isReadingPayment(), this.injector);
  }

  private async readVisit({ marketId, cartId }: CartAddress) {
    // What the buyer has changed in the store may still be on its way into the cart.
    await this.cartChanges.settled();
    // An app that starts on this page knows who buys only once it has the store.
    const isKnown = this.visits.isIn(marketId);
    const readingMarket = this.visits.complete(marketId);
    if (!isKnown) await readingMarket;
    const buyer = this.visits.buyerAt(marketId);
    const { user, profile, customer } = buyer;
    if (!user || !customer) throw new Error('A wholesale checkout has no customer');
    this.cartRead.forget();
    const [market, cart] = await Promise.all([
      readingMarket,
      this.cartRead.read({ marketId, cartId, buyer }),
    ]);
    return {
      market,
      cart,
      buyer,
      user,
      customer,
      external_profile: profile ?? user.external_sale_profile,
    };
  }
}

function undefinedIfGone(reason: unknown): undefined {
  if (failureOf(reason).status !== 404) throw reason;
}
