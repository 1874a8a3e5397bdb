import { computed, DestroyRef, Injectable, Injector, linkedSignal, resource, signal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { CartService } from '../../cart/cart.service';
import { type Confirmation, goodsSaid } from '../../checkout/confirmation';
import { type CartAddress, goodsIn, OpenCartService } from '../../checkout/open-cart.service';
import { type Purchase, PurchaseService } from '../../checkout/purchase.service';
import { type OrderReads, readAnew } from '../../checkout/read-anew';
import { calcTotal } from '../../checkout/totals';
import { PlatformService } from '../../device/platform.service';
import { VisitService } from '../../markets/visit.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { lastValueOf, valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { cartLines } from './cart-lines';

interface WholesalePurchase<T> extends Pick<
  Purchase<T>,
  'answerOf' | 'cleanUp' | 'leadOn' | 'message' | 'placedText'
> {
  /** Made by the user for somebody else. */
  isSale?: boolean;
  /** The payment in the words of the screen, and the request that follows. */
  confirm: () => { payment: unknown; send: () => Promise<T> };
  /** What is read for the order beside its total. */
  otherReads?: () => Omit<OrderReads, 'needed'>;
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
  private readonly cartRead = resource({
    params: this.address,
    loader: ({ params }) => waitedFor(this.carts.find(params)),
  });
  /** In the store he may have changed the cart, so each visit of the page begins without one. */
  private readonly newestCart = lastValueOf(this.cartRead, this.address);
  /** The visit with its cart as it was read last. */
  readonly loaded = computed(() => {
    const visit = this.visit();
    const cart = this.newestCart();
    return visit && cart ? { ...visit, cart } : undefined;
  });
  readonly goods = computed(() => {
    const loaded = this.loaded();
    return loaded && goodsIn(loaded.cart);
  });
  /** `loaded` for the steps, which show only once everything is there. */
  readonly basis = computed(() => {
    const loaded = this.loaded();
    if (!loaded) throw new Error('The checkout is asked before it has loaded');
    return loaded;
  });

  readonly state = computed(() =>
    this.purchaseService.isLate(this.address()?.cartId ?? '') ? 'confirming' : this.cartState(),
  );
  private readonly cartState = computed(() => {
    if (valueOf(this.cartRead) === null || this.loaded()?.cart.items.length === 0) return 'closed';
    if (this.loaded()) return 'ready';
    return [this.reading, this.cartRead].some((read) => read.error() && !read.isLoading())
      ? 'failed'
      : 'loading';
  });

  /**
   * Null for a customer without credit. It follows the store's visit: what the last sale has left of the credit may be
   * known only after this checkout has opened.
   */
  readonly balance = computed(() => {
    const { credit } = this.visits.buyerAt(this.basis().market.id);
    return this.userService.hasBalance(credit) ? credit : null;
  });

  readonly taxes = resource({
    params: this.goods,
    loader: () => {
      const { market, cart } = this.basis();
      return waitedFor(
        this.cartService.getCartServiceTaxes(market.id, cart.total_price, cart.total_additionals),
      );
    },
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
    private readonly carts: OpenCartService,
    private readonly purchaseService: PurchaseService,
    private readonly alertsService: AlertsService,
    private readonly platformService: PlatformService,
    private readonly injector: Injector,
    private readonly life: DestroyRef,
  ) {}

  /** Reads everything for a visit of the page. */
  open(address: CartAddress): void {
    this.address.set(address);
  }

  retry(): void {
    this.reading.reload();
    this.cartRead.reload();
  }

  /** A signal for something that the buyer chooses. Each visit of the page starts with `initial` again. */
  choice<T>(initial: T) {
    return linkedSignal<unknown, T>({ source: this.visit, computation: () => initial });
  }

  /** The server's answer to the placed order; undefined when the screen says why there is none. */
  place<T>({ confirm, isSale, otherReads, ...purchase }: WholesalePurchase<T>): Promise<T | undefined> {
    const { cart, buyer } = this.basis();
    return this.placing.run(async () => {
      this.unconfirmed.set(undefined);
      const placing = await this.purchaseService.place({
        ...purchase,
        cartId: cart.id,
        review: {
          confirm: () => (this.cartState() === 'ready' ? this.confirmation(confirm()) : undefined),
          readAgain: () =>
            readAnew(
              () => ({ needed: [this.cartRead, this.taxes], informing: [], ...otherReads?.() }),
              this.injector,
            ),
        },
        find: this.purchaseService.finder(cart.id, () => this.purchaseService.isListed(buyer, cart.id), {
          isSale,
          isUnlisted: isSale,
        }),
        failedText,
        isUnlisted: isSale,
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
    const { cart, market } = this.basis();
    const total = this.taxes.hasValue() ? this.totals().display_total : undefined;
    return { says: { total, amounts: cartLines(cart, market), goods: goodsSaid(cart.items), payment }, send };
  }

  private async readVisit({ marketId }: CartAddress) {
    const [market, buyer] = await Promise.all([this.visits.complete(marketId), this.carts.buyerAt(marketId)]);
    const { user, profile, customer } = buyer;
    if (!user || !customer) throw new Error('A wholesale checkout has no customer');
    return { market, buyer, user, customer, external_profile: profile ?? user.external_sale_profile };
  }
}
