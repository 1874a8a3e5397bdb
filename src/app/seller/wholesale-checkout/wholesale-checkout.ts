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

/** From the checkout's address. */
interface Opening {
  marketId: string;
  cartId: string;
}

/** How the order is paid, as far as a new reading of the cart may change it. */
interface Payer {
  /** What the chosen way to pay depends on. */
  isReading: () => boolean;
  /** None while the payment lacks something. */
  installments: () => number | undefined;
}

const failedText = 'Houve um problema ao tentar finalizar o pedido, verifique as informações de pagamento';

/**
 * What both checkouts of a distribution centre do alike: read one cart and its customer, walk three steps, and
 * send once. Each page provides its own, and every visit starts afresh.
 */
@Injectable()
export class WholesaleCheckout {
  private readonly opened = signal<Opening | undefined>(undefined);
  private readonly read = resource({
    params: this.opened,
    loader: ({ params }) => waitedFor(this.readBasis(params)),
  });

  /** Another record at each visit: choices that are linked to it end with the visit. */
  readonly visit = computed(() => valueOf(this.read));
  readonly state = computed(() => {
    const cart = this.visit()?.cart;
    return cart && this.purchaseService.isLate(cart.id) ? 'confirming' : this.readState();
  });
  private readonly readState = computed(() => {
    const visit = this.visit();
    if (visit) return visit.isOpen && this.newestCart()?.items.length ? 'ready' : 'closed';
    return this.read.error() && !this.read.isLoading() ? 'failed' : 'loading';
  });
  /** Null for a customer without credit. After a sale it is read again, which may end only in the next checkout. */
  readonly balance = computed(() => {
    const { credit } = this.visits.buyerAt(this.basis().market.id);
    return this.userService.hasBalance(credit) ? credit : null;
  });
  private readonly newestCart = linkedSignal(() => this.visit()?.cart);
  /** The visit with its cart as it was read last: the amounts follow from it. */
  readonly priced = computed(() => {
    const visit = this.visit();
    const cart = this.newestCart();
    return visit && cart && { ...visit, cart };
  });
  /** For the steps, which show only once it is there. */
  readonly basis = computed(() => {
    const priced = this.priced();
    if (!priced) throw new Error('The checkout is asked before it has loaded');
    return priced;
  });
  private readonly serviceFee = new KnownAnswer((cart: [MarketId, products: number, services: number]) =>
    this.cartService.getCartServiceTaxes(...cart),
  );
  readonly taxes = resource({
    params: this.priced,
    loader: ({ params: { market, cart } }) =>
      this.serviceFee.read([market.id, cart.total_price, cart.total_additionals]),
  });
  /** The cart's own until the service fee is known; nothing is ordered before that. */
  readonly totals = computed(() => calcTotal(this.basis().cart, { serviceTax: valueOf(this.taxes)?.value }));
  private readonly amounts = new Amounts({
    read: () => this.readAmounts(),
    shown: () =>
      this.readState() === 'ready'
        ? { total: this.totals().display_total, installments: this.payer?.installments() }
        : undefined,
  });
  private payer?: Payer;

  readonly step = this.choice<1 | 2 | 3>(1);
  /** There may be an order. */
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
    // The page may live on under the sign-in pages.
    personalData.forgotten$.pipe(takeUntilDestroyed()).subscribe(() => this.close());
  }

  open(opening: Opening): void {
    this.opened.set(opening);
    this.amounts.noteReading();
  }

  close(): void {
    this.opened.set(undefined);
  }

  retry(): void {
    this.read.reload();
    this.amounts.noteReading();
  }

  /** Something that the buyer chooses: it is `first` again at each visit. */
  choice<T>(first: T) {
    return linkedSignal<unknown, T>({ source: this.visit, computation: () => first });
  }

  /** For a checkout whose buyer pays at once. */
  follow(payer: Payer): void {
    this.payer = payer;
  }

  /** The server's answer once the order is placed. Whatever else comes of it is told here. */
  place<T>({
    answerOf,
    isSale,
    ...purchase
  }: OrderRecord<T> & Pick<Purchase<T>, 'send' | 'cleanUp' | 'leadOn' | 'message' | 'placedText'>): Promise<
    T | undefined
  > {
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
      this.unconfirmed.set(placing.outcome === 'unknown' || placing.outcome === 'ignored');
      if (placing.outcome === 'failed') {
        this.step.set(1);
        void this.alertsService.showToast(placing.text);
      }
      return placing.outcome === 'placed' ? placing.answer : undefined;
    });
  }

  private async readAmounts(): Promise<void> {
    const { market, cart, buyer } = this.basis();
    // It may have been ordered or emptied elsewhere: by its id, an ordered one would look like any other.
    const [isListed, newest] = await Promise.all([
      readAgain(this.purchaseService.isListed(buyer, cart.id), true),
      readAgain(this.cartService.get(market.id, { cartId: cart.id, onlyMain: true }), cart),
    ]);
    this.newestCart.set(isListed ? newest : { ...cart, items: [] });
    await once(() => !this.taxes.isLoading() && !this.payer?.isReading(), this.injector);
    if (this.taxes.error()) throw new Error('The service fee could not be read');
  }

  private async readBasis({ marketId, cartId }: Opening) {
    // An app that starts on this page knows who buys only once it has the store.
    const isKnown = this.visits.isIn(marketId);
    const reading = this.visits.complete(marketId);
    if (!isKnown) await reading;
    const buyer = this.visits.buyerAt(marketId);
    const { user, profile, customer } = buyer;
    if (!user || !customer) throw new Error('A wholesale checkout has no customer');
    const [market, cart, isListed] = await Promise.all([
      reading,
      this.cartService.get(marketId, { cartId, onlyMain: true }),
      // Asked by its id, an ordered cart and another customer's would look like any other.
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
