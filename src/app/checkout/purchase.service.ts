import { type DestroyRef, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { CartService } from '../cart/cart.service';
import { StorageService } from '../device/storage.service';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import type { Order } from '../orders/order.model';
import { OrderService } from '../orders/order.service';
import { failureOf, type HttpFailure } from '../shell/core/http-failure';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { pageOfTap } from '../shell/core/page-of-tap';
import { PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { ToastService, type ToastStyle } from '../shell/core/toast.service';
import { untilKnown } from '../shell/core/until-known';
import { waitedFor } from '../shell/core/waited-for';
import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';
import type { Amounts } from './amounts';
import { paymentFailedText } from './payment.model';

export interface Purchase<T> {
  /** Of a cart or a package. */
  cartId: number | string;
  /** The one request that places the order. */
  send: () => Promise<T>;
  /** Asks the server whether that request has still to be made. */
  isOpen: () => Promise<boolean>;
  /** What that request has answered, where its answer was lost: asked once the cart is no longer open. */
  find: () => Promise<T | undefined>;
  /** What is confirmed; none where it can't change any more. */
  amounts?: Amounts;
  /** Each starts on its own once the order is placed; none can undo that. */
  cleanUp?: ((answer: T) => unknown)[];
  /** Opens what comes next, while the overlay still covers what was confirmed. */
  leadOn?: (answer: T) => Promise<unknown>;
  /** Told to a customer who has gone to another screen meanwhile; false where a step of `cleanUp` says it. */
  placedText?: string | false;
  /** In place of what the server says of a refusal. */
  failedText?: string;
  /** Told when nothing came of the request, in place of there being no order. */
  undoneText?: string;
  /** Of the page that shows a failure. Once it is gone a message tells it, also where the same page was opened anew. */
  screen?: DestroyRef;
  /** On the overlay. */
  message?: string;
  /** The caller's own screen shows the wait: no overlay then. */
  showsWait?: boolean;
}

interface Ordered<T> extends Purchase<T> {
  /** Whose sale ends with the order. */
  buyer: Buyer;
}

/** How an order that is found again takes the place of a lost answer. */
export interface OrderRecord<T> {
  /** What the request that placed it has answered. */
  answerOf: (order: Order) => T;
  /** Made by the user for somebody else. */
  isSale?: boolean;
}

type Placing<T> =
  | { outcome: 'placed'; answer: T }
  /** There is no order, and the customer may try again. */
  | { outcome: 'failed'; failure: HttpFailure; text: string }
  /** The customer knows: the order would cost something else than he confirmed, or he has left the screen. */
  | { outcome: 'told' }
  /** There may be an order: tell `unconfirmedText`. */
  | { outcome: 'unknown' }
  /** The cart is on its way, or an order already. */
  | { outcome: 'ignored' };

export const unconfirmedText = 'Não foi possível confirmar o pedido. Confira em Meus pedidos.';
const placedText = 'Pedido realizado com sucesso! Acompanhe em Meus pedidos.';
export const pixPlacedText = 'Pedido realizado! Pague o Pix em Meus pedidos.';
const undoneText = 'O pedido não foi feito. Tente novamente.';
const uncheckedText = 'Não foi possível conferir o valor do pedido. Tente novamente.';

type State = 'sending' | 'placed' | 'unknown';
type Seen<T> = { isOpen: true } | { isOpen: false; answer: T };

/** One confirmation, one order: the only way to the requests that buy. */
@Injectable({ providedIn: 'root' })
export class PurchaseService {
  private readonly states = this.personalData.keptSignal<Partial<Record<string, State>>>({});
  /** The cart whose purchase has outlasted its overlay. */
  private readonly late = this.personalData.keptSignal<string | undefined>(undefined);

  constructor(
    private readonly cartService: CartService,
    private readonly orderService: OrderService,
    private readonly loading: LoadingService,
    private readonly storage: StorageService,
    private readonly personalData: PersonalDataService,
    private readonly visits: VisitService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {}

  /**
   * Ends once it is known what became of the purchase, and never rejects. Like every request, it doesn't end for
   * somebody who signed out. Shows the overlay itself; after that, the checkout tells of the wait while `isLate`.
   */
  async place<T>(purchase: Purchase<T>): Promise<Placing<T>> {
    const working = this.placeAndLead({ ...purchase, buyer: this.visits.buyer() });
    if (purchase.showsWait) return working;
    const id = String(purchase.cartId);
    await this.loading.during(() => working, purchase.message).catch(() => this.late.set(id));
    const placing = await working;
    if (this.isLate(id)) this.late.set(undefined);
    return placing;
  }

  isLate(cartId: number | string): boolean {
    return this.late() === String(cartId);
  }

  /** `isOpen` for a whole cart. Asked by its id, an ordered cart would answer like an open one. */
  async isListed(buyer: Buyer, cartId: number | string): Promise<boolean> {
    const carts = await this.cartService.get(buyer.market?.id ?? '', { force: true, buyer });
    return carts.some(({ id }) => String(id) === String(cartId));
  }

  /** `find` for a cart or a package: `answerOf` its order, which is the user's own or a sale that he made. */
  async findOrder<T>(
    cartId: number | string,
    { answerOf, isSale = false }: OrderRecord<T>,
  ): Promise<T | undefined> {
    const { results } = await this.orderService.getProgress(isSale, '&page=1');
    const order = results.find(({ external_cart_id }) => String(external_cart_id) === String(cartId));
    return order && answerOf(order);
  }

  private async placeAndLead<T>(purchase: Ordered<T>): Promise<Placing<T>> {
    const isHere = pageOfTap(this.router);
    const placing = await this.placeOnce(purchase);
    if (placing.outcome === 'placed' && isHere()) {
      const leading = Promise.resolve(placing.answer).then(purchase.leadOn);
      await waitedFor(leading).catch(logFailure('Page after an order'));
      return placing;
    }
    const isHeard = () => isHere() && !purchase.screen?.destroyed;
    // It may have been refused for an amount that the customer has never seen.
    const isOutdated =
      placing.outcome === 'failed' && isHeard() && (await this.asksAgain(purchase).catch(() => false));
    if (isOutdated) return { outcome: 'told' };
    return isHeard() ? placing : this.tellElsewhere(purchase, placing);
  }

  private async placeOnce<T>(purchase: Ordered<T>): Promise<Placing<T>> {
    const id = String(purchase.cartId);
    const state = this.states()[id];
    if (state === 'sending') return { outcome: 'ignored' };
    this.mark(id, 'sending');
    const doubted = state === 'unknown' || (await stayed(this.unconfirmed())).includes(id);
    if (state === 'placed' || doubted) {
      const seen = await this.seen(purchase);
      // Bought again or left unpaid, a cart comes back under its number.
      if (state === 'placed' && !seen?.isOpen) {
        this.mark(id, 'placed');
        return { outcome: 'ignored' };
      }
      if (!seen?.isOpen) return this.settle(id, purchase, seen);
    }

    if (purchase.amounts?.areOld && (await stayed(this.asksAgain(purchase).catch(() => this.tell())))) {
      this.mark(id, state);
      return { outcome: 'told' };
    }

    // Noted first: an app that is killed from here on looks before it posts again.
    await stayed(this.storage.update('unconfirmedCarts', (stored) => [...without(stored, id), id]));
    const sending = untilKnown(
      async () => purchase.send(),
      () => this.look(purchase),
    );
    const sent = await stayed(
      sending.then(
        (answer) => ({ answer }),
        (reason: unknown) => ({ failure: failureOf(reason) }),
      ),
    );
    if ('answer' in sent) return this.finish(id, purchase, sent.answer);

    const { failure } = sent;
    if (isAnswerLost(failure)) return this.doubt(id);
    const failed = { outcome: 'failed', failure, text: textOf(failure, purchase) } as const;
    if (!doubted && failure.status >= 400 && failure.status < 500) {
      this.end(id, undefined);
      return failed;
    }
    // A server may break down over an order that it has taken, and refuse a cart for an earlier post that it has
    // finished since the look.
    const seen = await this.seen(purchase);
    if (!seen?.isOpen) return this.settle(id, purchase, seen);
    // The note stays: a server that gave no answer may still be at work on it.
    this.mark(id, undefined);
    return failed;
  }

  /** Whether the customer sees now that it isn't the order any more that he has confirmed. */
  private async asksAgain<T>({ amounts }: Purchase<T>): Promise<boolean> {
    const change = amounts && (await amounts.readAgain());
    return !!change && (change.isOver ?? this.tell(changeText(change)));
  }

  private tell(text = uncheckedText, style: ToastStyle = 'primaryToast'): true {
    void this.toast.customToast(style, text, 'top', 8000);
    return true;
  }

  private tellElsewhere<T>(purchase: Purchase<T>, placing: Placing<T>): Placing<T> {
    const { outcome } = placing;
    const text = purchase.placedText ?? placedText;
    if (outcome === 'placed' && text) this.tell(text, 'successToast');
    if (outcome === 'placed' || outcome === 'told') return placing;
    this.tell(outcome === 'failed' ? placing.text : unconfirmedText, 'errorToast');
    return { outcome: 'told' };
  }

  private finish<T>(id: string, { cartId, buyer, cleanUp = [] }: Ordered<T>, answer: T): Placing<T> {
    this.end(id, 'placed');
    this.orderService.tellChange();
    const always = [() => this.cartService.removeCartFromStorage(cartId), () => this.visits.endSale(buyer)];
    for (const step of [...always, ...cleanUp]) {
      Promise.resolve(answer).then(step).catch(logFailure('After an order'));
    }
    return { outcome: 'placed', answer };
  }

  /** The order that was made of the cart; undefined while it is open. Rejects where neither can be seen. */
  private async look<T>({ isOpen, find }: Purchase<T>): Promise<T | undefined> {
    if (await isOpen()) return undefined;
    const answer = await find();
    if (answer === undefined) throw new Error('The cart is gone, and no order is of it');
    return answer;
  }

  private seen<T>(purchase: Purchase<T>): Promise<Seen<T> | undefined> {
    const looking = waitedFor(this.look(purchase));
    return stayed(
      looking.then(
        (answer) => (answer === undefined ? { isOpen: true } : { isOpen: false, answer }),
        () => undefined,
      ),
    );
  }

  private settle<T>(id: string, purchase: Ordered<T>, seen?: { answer: T }): Placing<T> {
    return seen ? this.finish(id, purchase, seen.answer) : this.doubt(id);
  }

  private async unconfirmed(): Promise<unknown[]> {
    return [await this.storage.get('unconfirmedCarts')].flat();
  }

  private doubt(id: string): { outcome: 'unknown' } {
    this.mark(id, 'unknown');
    return { outcome: 'unknown' };
  }

  private end(id: string, state: State | undefined): void {
    this.mark(id, state);
    void this.storage.update('unconfirmedCarts', (stored) => without(stored, id));
  }

  private mark(id: string, state: State | undefined): void {
    this.states.update((states) => ({ ...states, [id]: state }));
  }
}

function without(stored: unknown, id: string): unknown[] {
  return Array.isArray(stored) ? stored.filter((other) => other !== id) : [];
}

function textOf<T>({ detail, status }: HttpFailure, purchase: Purchase<T>): string {
  return status === 0
    ? (purchase.undoneText ?? undoneText)
    : (purchase.failedText ?? detail ?? paymentFailedText);
}

function changeText({ newTotal }: { newTotal?: number }): string {
  return newTotal === undefined
    ? 'O pedido mudou. Confira antes de confirmar.'
    : `O total do pedido mudou para R$ ${numberToBRL(newTotal)}. Confira e confirme novamente.`;
}
