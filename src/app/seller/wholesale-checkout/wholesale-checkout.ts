import { computed, DestroyRef, Injectable, Injector, linkedSignal, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { UserService } from '../../account/user.service';
import { CartService } from '../../cart/cart.service';
import { Amounts } from '../../checkout/amounts';
import { KnownAnswer, readAgain } from '../../checkout/known-answer';
import { type OrderRecord, type Purchase, PurchaseService } from '../../checkout/purchase.service';
import { once, valueOf } from '../../checkout/read-value';
import { calcTotal } from '../../checkout/totals';
import { PlatformService } from '../../device/platform.service';
import type { MarketId } from '../../markets/market.model';
import { VisitService } from '../../markets/visit.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { waitedFor } from '../../shell/core/waited-for';

/** The cart that the page's address names. */
interface CartAddress {
  marketId: string;
  cartId: string;
}

/** What the service fee depends on. Products and services are amounts in reais. */
interface PricedGoods {
  marketId: MarketId;
  products: number;
  services: number;
}

/** What another total of the cart may change of the chosen payment. */
interface PaymentTerms {
  /** The instalments that the new total allows are on their way. */
  isReading: () => boolean;
  /** Undefined while the payment lacks something. */
  installments: () => number | undefined;
}

type WholesalePurchase<T> = OrderRecord<T> &
  Pick<Purchase<T>, 'send' | 'cleanUp' | 'leadOn' | 'message' | 'placedText'>;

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
    const visit = this.visit();
    if (visit) return visit.isOpen && this.newestCart()?.items.length ? 'ready' : 'closed';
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
  private paymentTerms?: PaymentTerms;
  private readonly amounts = new Amounts({
    read: () => this.readAmounts(),
    shown: () =>
      this.cartState() === 'ready'
        ? { total: this.totals().display_total, installments: this.paymentTerms?.installments() }
        : undefined,
  });

  readonly step = this.choice<1 | 2 | 3>(1);
  /** The last order may have been placed, but no answer has confirmed it. */
  readonly unconfirmed = this.choice(false);
  readonly platform: 1 | 2 = this.platformService.isIos ? 2 : 1;
  private readonly placing = oneAtATime();

  constructor(
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly cartService: CartService,
    private readonly purchaseService: PurchaseService,
    private readonly alertsService: AlertsService,
    private readonly platformService: PlatformService,
    private readonly injector: Injector,
    private readonly life: DestroyRef,
    personalData: PersonalDataService,
  ) {
    // Ionic keeps the page under the sign-in pages, where it must hold nothing of the user who left.
    personalData.forgotten$.pipe(takeUntilDestroyed()).subscribe(() => this.close());
  }

  /** Reads everything for a visit of the page. */
  open(address: CartAddress): void {
    this.address.set(address);
    this.amounts.noteReading();
  }

  close(): void {
    this.address.set(undefined);
  }

  retry(): void {
    this.reading.reload();
    this.amounts.noteReading();
  }

  /** A signal for something that the buyer chooses. Each visit of the page starts with `initial` again. */
  choice<T>(initial: T) {
    return linkedSignal<unknown, T>({ source: this.visit, computation: () => initial });
  }

  /** Has the buyer confirm his order again when its new total allows fewer instalments than he has chosen. */
  followPayment(terms: PaymentTerms): void {
    this.paymentTerms = terms;
  }

  /** The server's answer to the placed order; undefined when the screen says why there is none. */
  place<T>({ answerOf, isSale, ...purchase }: WholesalePurchase<T>): Promise<T | undefined> {
    const { cart, buyer } = this.basis();
    return this.placing.run(async () => {
      this.unconfirmed.set(false);
      const placing = await this.purchaseService.place({
        ...purchase,
        cartId: cart.id,
        isOpen: () => this.purchaseService.isListed(buyer, cart.id),
        find: () => this.purchaseService.findOrder(cart.id, { answerOf, isSale }),
        amounts: this.amounts,
        failedText,
        screen: this.life,
      });
      if (placing.outcome === 'placed') return placing.answer;
      if (placing.outcome === 'failed') {
        this.step.set(1);
        void this.alertsService.showToast(placing.text);
      }
      if (placing.outcome === 'unknown' || placing.outcome === 'ignored') this.unconfirmed.set(true);
      return undefined;
    });
  }

  /** Reads again all that the total depends on, and ends once the screen shows it. */
  private async readAmounts(): Promise<void> {
    const { market, cart, buyer } = this.basis();
    const [isListed, newest] = await Promise.all([
      readAgain(this.purchaseService.isListed(buyer, cart.id), true),
      readAgain(this.cartService.get(market.id, { cartId: cart.id, onlyMain: true }), cart),
    ]);
    // Without its items the page shows that the cart is closed: it was ordered or emptied elsewhere.
    this.newestCart.set(isListed ? newest : { ...cart, items: [] });
    await once(() => !this.taxes.isLoading() && !this.paymentTerms?.isReading(), this.injector);
    if (this.taxes.error()) throw new Error('The service fee could not be read');
  }

  private async readVisit({ marketId, cartId }: CartAddress) {
    // An app that starts on this page knows who buys only once it has the store.
    const isKnown = this.visits.isIn(marketId);
    const readingMarket = this.visits.complete(marketId);
    if (!isKnown) await readingMarket;
    const buyer = this.visits.buyerAt(marketId);
    const { user, profile, customer } = buyer;
    if (!user || !customer) throw new Error('A wholesale checkout has no customer');
    const [market, cart, isListed] = await Promise.all([
      readingMarket,
      this.cartService.get(marketId, { cartId, onlyMain: true }),
      // Read by its id, a cart that was ordered, or another customer's, looks like any open one.
      this.purchaseService.isListed(buyer, cartId),
    ]);
    return {
      market,
      cart,
      isOpen: isListed && cart.items.length > 0,
      buyer,
      user,
      customer,
      external_profile: profile ?? user.external_sale_profile,
    };
  }
}
