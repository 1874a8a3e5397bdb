import { type DestroyRef, Injectable, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, firstValueFrom, map } from 'rxjs';
import { CartChangesService } from '../cart/cart-changes.service';
import { CartService } from '../cart/cart.service';
import { isOnScreen } from '../device/page-entries';
import { PageService } from '../device/page.service';
import { sleep } from '../device/sleep';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import type { Order } from '../orders/order.model';
import { orderOf } from '../orders/order-of';
import { isCalledOff } from '../orders/order-rules';
import { OrderService } from '../orders/order.service';
import type { HttpFailure } from '../shell/core/http-failure';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { pageOfTap, whileHere } from '../shell/core/page-of-tap';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { reaction } from '../shell/core/reaction';
import { ToastService, type ToastStyle } from '../shell/core/toast.service';
import { unasked } from '../shell/core/unasked';
import { longestWait, waitedFor } from '../shell/core/waited-for';
import { longestLook } from '../shell/core/until-known';
import { within } from '../shell/core/within';
import { checked, type Objection, type Review } from './confirmation';
import { type ConfirmedCart, ConfirmedCarts } from './confirmed-carts';
import {
  changeText,
  endingTextOf,
  foundTextOf,
  placedTextOf,
  uncheckedText,
  unconfirmedTextOf,
  undoneTextOf,
  unheardTextOf,
} from './purchase-texts';
import { justPlaced, unlistedId } from './success/after-order';

/** What the customer confirms, and how he hears what became of it. */
export interface Purchase<T> {
  /** Of a cart or a package. */
  cartId: number | string;
  /** The screen on which he confirms it. */
  review: Review<T>;
  /** Looks for the order that has become of the cart, by `finder`. Another payment looks for its own traces. */
  find: ConfirmedCart<T>['find'];
  /** What the request has answered that placed an order which was found. */
  answerOf: (order: Order) => T;
  /** Another payment of an order, whose goods have left the cart long ago. */
  isNewPayment?: boolean;
  /** Steps that start once the order is placed, each on its own. None can undo the order. */
  cleanUp?: ((answer: T) => unknown)[];
  /** Opens the thanks, while the overlay still covers the checkout, and answers the page or the modal that says them. */
  leadOn?: (answer: T) => Promise<Element | undefined>;
  /** Told to a customer who has gone to another page meanwhile; false where a step of `cleanUp` tells him. */
  placedText?: string | false;
  /** Told of a refusal for which the server has no words. */
  failedText?: string;
  /** Told where there may be an order, in place of `unconfirmedText`. */
  unconfirmedText?: string;
  /** Told when the request came to nothing, in place of "O pedido não foi feito". */
  undoneText?: string;
  /** A salesperson's sale, which his own orders don't list. */
  isUnlisted?: boolean;
  /** The page that shows what becomes of it. Once that page is gone a toast tells it, even if it was opened anew. */
  screen?: Pick<DestroyRef, 'destroyed'>;
  /** On the overlay. */
  message?: string;
  /** The caller's own screen shows the wait: no overlay then. */
  showsWait?: boolean;
}

type Placing<T> =
  | { outcome: 'placed'; answer: T }
  /** There is no order, and the customer may try again. */
  | { outcome: 'failed'; failure: HttpFailure; text: string }
  /** There may be an order. */
  | { outcome: 'unknown'; text: string }
  /** There was an order, but it was cancelled or has expired. */
  | { outcome: 'called off'; orderId: number; text: string }
  /** An earlier confirmation of the cart is being worked on, or has made its order. */
  | { outcome: 'ignored'; text: string }
  /** Nothing more to do: the customer has heard of it in a toast, or sees that his cart is closed. */
  | { outcome: 'told' };

/** Found by its cart alone, where no list names a salesperson's sales. `leaveForOrders` knows that it has no page. */
const unlistedSale = orderOf({ id: unlistedId, market: { id: 0 } });

/** In milliseconds: no list of carts is behind an order for so long, and hardly any phone's clock is wrong by so much. */
const longestLag = 600_000;
/**
 * In milliseconds: enough for a slow list and the order in it. A look at the server may take longer, so that the cart still
 * counts where the orders don't answer.
 */
const longestSearch = longestLook - 4000;
/** In milliseconds: by then a customer has seen what his page says. */
const longEnoughToRead = 1500;
/** In milliseconds: by then he has read the thanks, or the toast that says the same where they escape him. */
const longEnoughToHear = 4000;

/** The only way to the requests that buy. Whatever becomes of one, the customer is told, wherever he is by then. */
@Injectable({ providedIn: 'root' })
export class PurchaseService {
  private readonly confirmedCarts = new ConfirmedCarts(this.personalData);
  /** The carts whose purchases have outlasted their overlay. */
  private readonly lateCarts = signal<readonly string[]>([]);
  private newestTap?: Pick<Purchase<never>, 'cartId'>;
  /** Why the last tap that asked for another one ordered nothing. It would contradict the thanks for that other one. */
  private objectionText = '';

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly orderService: OrderService,
    private readonly loading: LoadingService,
    private readonly personalData: PersonalDataService,
    private readonly visits: VisitService,
    private readonly toast: ToastService,
    private readonly page: PageService,
    private readonly router: Router,
  ) {}

  /**
   * Ends once it is known what became of the purchase, and never rejects. Shows the overlay itself; after that, the
   * checkout tells of the wait while `isLate`.
   */
  async place<T>(purchase: Purchase<T>): Promise<Placing<T>> {
    const working = this.orderAndTell(purchase);
    if (purchase.showsWait) return working;
    const id = String(purchase.cartId);
    await this.loading
      .during(() => working, purchase.message)
      .catch(() => this.lateCarts.update((ids) => [...ids, id]));
    const placing = await working;
    this.lateCarts.update((ids) => ids.filter((other) => other !== id));
    return placing;
  }

  isLate(cartId: number | string): boolean {
    return this.lateCarts().includes(String(cartId));
  }

  /** Since the app started. A list of carts may be a moment behind, and name it still. */
  isPlaced(cartId: number | string): boolean {
    return this.confirmedCarts.isPlaced(cartId);
  }

  /** Whether a whole cart is still open. Asked by its id, an ordered one would answer like it. */
  async isListed(buyer: Buyer, cartId: number | string): Promise<boolean> {
    const carts = await this.cartService.get(buyer.market?.id ?? '', { force: true, buyer });
    return carts.some(({ id }) => String(id) === String(cartId));
  }

  /**
   * The `find` of a cart or a package; `isOpen` asks the server for that. `isSale`: made by the user for somebody else.
   * Either answer may be a moment behind the order, so both are asked, and an order counts whatever the carts say.
   */
  finder(
    cartId: number | string,
    isOpen: () => Promise<boolean>,
    { isSale, isUnlisted }: { isSale?: boolean; isUnlisted?: boolean } = {},
  ): ConfirmedCart<unknown>['find'] {
    // A server may open a cart anew under the number of the one that was just ordered.
    const wasPlaced = this.isPlaced(cartId);
    return async (isRefused) => {
      const opening = isOpen();
      const isSold = async () => !(await opening) && this.cartService.isOrdered(Number(cartId));
      const [found, open, sold] = await Promise.allSettled([
        waitedFor(this.orderService.findOfCart(cartId, isSale), longestSearch),
        opening,
        isUnlisted && isSold(),
      ]);
      const isStillOpen = open.status === 'fulfilled' && open.value;
      const areOrdersKnown = found.status === 'fulfilled';
      const order = areOrdersKnown ? found.value : undefined;
      if (order && !(isStillOpen && (wasPlaced || isFormer(order)))) return order;
      if (open.status === 'rejected') throw open.reason;
      // A refusal needs no other witness than the open cart.
      if (isStillOpen && (areOrdersKnown || isRefused)) return undefined;
      if (sold.status === 'fulfilled' && sold.value) return unlistedSale;
      throw new Error('Nobody knows what became of the cart');
    };
  }

  private async orderAndTell<T>(purchase: Purchase<T>): Promise<Placing<T>> {
    const { cartId, isNewPayment, review, find, screen } = purchase;
    const confirmed = review.confirm();
    if (!confirmed) return { outcome: 'told' };
    void this.toast.withdraw(this.objectionText);
    const tap = { cartId };
    this.newestTap = tap;
    const isConfirmedAgain = () => this.newestTap !== tap && this.newestTap?.cartId === cartId;
    const buyer = this.visits.buyer();
    const isOnPage = pageOfTap(this.router);
    const canShow = () => isOnPage() && !screen?.destroyed;
    const ready = async () => {
      const tappedAt = Date.now();
      // A page that doesn't show reads nothing more.
      // What gets no answer is told by its own text, or keeps nobody from his thanks.
      const readAgain = async () =>
        !!(await unasked(() => whileHere(this.router, canShow, review.readAgain())));
      const now = await checked(confirmed, { ...review, readAgain });
      if (!canShow()) return { why: 'left' } as const;
      // While the phone sleeps no timer runs, and what was read before may not hold any more.
      const isOld = Math.abs(Date.now() - tappedAt) > longestWait;
      return isOld && 'send' in now ? ({ why: 'unchecked' } as const) : now;
    };
    const releaseCarts = isNewPayment ? undefined : this.cartChanges.holdDuringOrder(buyer);
    const ordering = await this.confirmedCarts.order({
      cartId,
      isNewPayment,
      // A screen that can't say what it sells holds back the order, not the cart.
      ready: () => ready().catch(() => ({ why: 'unchecked' })),
      find,
      unknownText: unheardTextOf(purchase),
    });
    releaseCarts?.();

    if (ordering.outcome === 'held') return this.object(ordering.objection, purchase, canShow);
    if (ordering.outcome === 'ignored') return { ...ordering, text: unconfirmedTextOf(purchase) };
    if (ordering.outcome === 'placed') return this.thank(purchase, buyer, isOnPage, ordering.answer);
    if (ordering.outcome === 'found' && !isCalledOff(ordering.order)) {
      const { order } = ordering;
      return this.thank(purchase, buyer, isOnPage, purchase.answerOf(order), order);
    }

    const ending =
      ordering.outcome === 'found'
        ? ({ outcome: 'called off', orderId: ordering.order.id } as const)
        : ordering;
    // The reason may be a credit that is used up.
    if (ending.outcome === 'failed') void this.visits.renewCredit(buyer.market?.id ?? '');
    if (ending.outcome === 'called off') void this.cartService.removeCartFromStorage(cartId);
    const text = endingTextOf(ending, purchase);
    void this.tellWhoLeaves(() => canShow() || isConfirmedAgain(), text, 'errorToast');
    return canShow() ? { ...ending, text } : { outcome: 'told' };
  }

  /** Tells why nothing was ordered. */
  private async object<T>(objection: Objection, purchase: Purchase<T>, canShow: () => boolean) {
    if (objection.why === 'left') this.tell(undoneTextOf(purchase), 'errorToast');
    // The cart may have become an order elsewhere: who is told to try again might buy twice.
    else if (objection.why === 'over')
      void this.tellWhoLeaves(canShow, unconfirmedTextOf(purchase), 'errorToast');
    else if (objection.why !== 'stated') {
      this.objectionText = objection.why === 'changed' ? changeText(objection) : uncheckedText;
      this.tell(this.objectionText);
      // The screen stays locked: the second half of a double tap confirms nothing that has changed under the first.
      await sleep(reaction);
    }
    return { outcome: 'told' } as const;
  }

  /** `order`: it was found in place of an answer. */
  private async thank<T>(
    purchase: Purchase<T>,
    buyer: Buyer,
    isOnPage: () => boolean,
    answer: T,
    order?: Order,
  ): Promise<Placing<T>> {
    this.cleanUp(purchase, buyer, answer);
    const telling = this.tellPlaced(purchase, isOnPage, answer, order);
    const heard = telling.then(() => sleep(longEnoughToHear));
    // What was found may be paid in another way than this tap has said.
    const word = placedTextOf(order ? { ...purchase, placedText: undefined } : purchase);
    this.personalData.sayAnyway(word, heard);
    await telling;
    return { outcome: 'placed', answer };
  }

  private async tellPlaced<T>(
    purchase: Purchase<T>,
    isOnPage: () => boolean,
    answer: T,
    order?: Order,
  ): Promise<void> {
    const leadsOn = !!purchase.leadOn && isOnPage();
    if (order) {
      if (leadsOn) await this.openNext(purchase, answer);
      this.tell(foundTextOf(order, purchase));
    } else if (leadsOn) await this.leadOn(purchase, answer);
    else if (purchase.placedText !== false) {
      const canShow = () => isOnPage() && !purchase.screen?.destroyed;
      void this.tellWhoLeaves(canShow, placedTextOf(purchase), 'successToast');
    }
  }

  private cleanUp<T>(purchase: Purchase<T>, buyer: Buyer, answer: T): void {
    this.orderService.tellChange();
    const steps = [
      () => this.cartService.removeCartFromStorage(purchase.cartId),
      () => this.visits.endSale(buyer),
      ...(purchase.cleanUp ?? []),
    ];
    for (const step of steps) {
      unasked(() => Promise.resolve(answer).then(step)).catch(logFailure('After an order'));
    }
  }

  private async leadOn<T>(purchase: Purchase<T>, answer: T): Promise<void> {
    const opening = this.openNext(purchase, answer);
    if (purchase.placedText !== false) {
      void this.areSeen(opening).then((areSeen) => {
        if (!areSeen) this.tell(placedTextOf(purchase), 'successToast');
      });
    }
    await opening;
  }

  /** Whether he has had the time to read the thanks. A message may lead him elsewhere while they still open. */
  private async areSeen(opening: Promise<Element | undefined>): Promise<boolean> {
    let openedAt = Infinity;
    // Who leaves by his own tap has read enough.
    const isTouched = () => this.page.touchedSince(openedAt);
    const isDeparture = () => this.router.currentNavigation()?.extras.info !== justPlaced;
    const departures = this.router.events.pipe(
      filter((event) => event instanceof NavigationStart && isDeparture()),
    );
    const leaving = firstValueFrom(departures.pipe(map(isTouched)));
    const thanks = await opening;
    openedAt = performance.now();
    return !!thanks && ((await within(longEnoughToRead, leaving)) ?? (isOnScreen(thanks) || isTouched()));
  }

  private openNext<T>({ leadOn }: Purchase<T>, answer: T): Promise<Element | undefined> {
    const leading = waitedFor(Promise.resolve(answer).then(leadOn));
    return leading.catch(logFailure('Page after an order'));
  }

  /** What a page shows escapes a customer who is just leaving it. */
  private async tellWhoLeaves(isOnPage: () => boolean, text: string, style: ToastStyle): Promise<void> {
    if (isOnPage()) await sleep(longEnoughToRead);
    if (!isOnPage()) this.tell(text, style);
  }

  private tell(text: string, style: ToastStyle = 'primaryToast'): void {
    void this.toast.customToast(style, text, 'top', 8000);
  }
}

/** Of an open cart: who buys again may get the cart of his former order back. */
function isFormer(order: Order): boolean {
  const { ordered_at: date } = order;
  // A day alone may be today's.
  const orderedAt = Date.parse(date && !date.includes('T') ? `${date}T23:59` : date);
  return isCalledOff(order) || Date.now() - orderedAt > longestLag;
}
