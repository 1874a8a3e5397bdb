import { Injectable } from '@angular/core';
import { CartService } from '../cart/cart.service';
import { StorageService } from '../device/storage.service';
import type { MarketId } from '../markets/market.model';
import { VisitService } from '../markets/visit.service';
import { OrderService } from '../orders/order.service';
import { failureOf, type HttpFailure } from '../shell/core/http-failure';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { dropped, PersonalDataService, signOuts } from '../shell/core/personal-data.service';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';
import type { Amounts } from './amounts';

export interface Purchase<T> {
  /** Of a cart or a package. */
  cartId: number | string;
  /** The one request that places the order. */
  send: () => Promise<T>;
  /** Asks the server whether that request has still to be made. */
  isOpen: () => Promise<boolean>;
  /** What is confirmed; none where it can't change any more. */
  amounts?: Amounts;
  /** Each starts on its own once the order is placed; none can undo that. */
  cleanUp?: ((answer: T) => unknown)[];
  /** Opens what comes next, while the overlay still covers what was confirmed. */
  leadOn?: (answer: T) => Promise<unknown>;
  /** On the overlay. */
  message?: string;
  /** The caller's own screen shows the wait: no overlay then. */
  showsWait?: boolean;
}

type Placing<T> =
  | { outcome: 'placed'; answer: T }
  /** There is no order, and the customer may try again. */
  | { outcome: 'failed'; failure: HttpFailure }
  /** There is no order, as it would cost something else than was confirmed. The customer knows. */
  | { outcome: 'changed' }
  /** There may be an order: tell `unconfirmedText`. */
  | { outcome: 'unknown' }
  /** The cart is on its way, or an order already. */
  | { outcome: 'ignored' };

export const unconfirmedText = 'Não foi possível confirmar o pedido. Confira em Meus pedidos.';
const uncheckedText = 'Não foi possível conferir o valor do pedido. Tente novamente.';

type State = 'sending' | 'placed' | 'unknown';

/** One confirmation, one order: the only way to the requests that buy. */
@Injectable({ providedIn: 'root' })
export class PurchaseService {
  private readonly states = this.personalData.keptSignal<Partial<Record<string, State>>>({});

  constructor(
    private readonly cartService: CartService,
    private readonly orderService: OrderService,
    private readonly loading: LoadingService,
    private readonly storage: StorageService,
    private readonly personalData: PersonalDataService,
    private readonly visits: VisitService,
    private readonly toast: ToastService,
  ) {}

  /** Shows the overlay itself, and never rejects. Like every request, it doesn't end for somebody who signed out. */
  place<T>(purchase: Purchase<T>): Promise<Placing<T>> {
    const work = async (): Promise<Placing<T>> => {
      const placing = await this.placeOnce(purchase);
      if (placing.outcome === 'placed') {
        const leading = Promise.resolve(placing.answer).then(purchase.leadOn);
        await waitedFor(leading).catch(logFailure('Page after an order'));
      }
      // It may have been refused for an amount that the customer has never seen.
      const isOutdated = placing.outcome === 'failed' && this.asksAgain(purchase).catch(() => false);
      return (await isOutdated) ? { outcome: 'changed' } : placing;
    };
    return purchase.showsWait ? work() : this.loading.cover(work, purchase.message);
  }

  /** `isOpen` for a whole cart. Asked by its id, an ordered cart would answer like an open one. */
  async isListed(marketId: MarketId, cartId: number | string, document?: string): Promise<boolean> {
    const carts = await this.cartService.get(marketId, { force: true, document });
    return carts.some(({ id }) => String(id) === String(cartId));
  }

  private async placeOnce<T>(purchase: Purchase<T>): Promise<Placing<T>> {
    const id = String(purchase.cartId);
    const state = this.states()[id];
    if (state === 'sending') return { outcome: 'ignored' };
    this.mark(id, 'sending');
    // Bought again or left unpaid, a cart comes back under its number.
    if (state === 'placed' && !(await this.seenOpen(purchase))) {
      this.mark(id, 'placed');
      return { outcome: 'ignored' };
    }

    const doubted = state === 'unknown' || (await stayed(this.unconfirmed())).includes(id);
    if (doubted && !(await this.seenOpen(purchase))) return this.doubt(id);

    if (purchase.amounts?.areOld && (await stayed(this.asksAgain(purchase).catch(() => this.tell())))) {
      this.mark(id, state);
      return { outcome: 'changed' };
    }

    // Noted first: an app that is killed from here on looks before it posts again.
    await stayed(this.storage.update('unconfirmedCarts', (stored) => [...without(stored, id), id]));
    const posting = this.post(id, purchase, doubted);
    const ending = await stayed(waitedFor(posting).catch(() => undefined));
    if (!ending) {
      void posting.then(({ outcome }) => outcome === 'unsure' && this.doubt(id));
      return { outcome: 'unknown' };
    }
    if (ending.outcome !== 'unsure') return ending;

    if (!(await this.seenOpen(purchase))) return this.doubt(id);
    // The note stays: a server that gave no answer may still be at work on it.
    this.mark(id, undefined);
    return { outcome: 'failed', failure: ending.failure };
  }

  /** Whether the customer sees now that it isn't the order any more that he has confirmed. */
  private async asksAgain<T>({ amounts }: Purchase<T>): Promise<boolean> {
    const change = amounts && (await amounts.readAgain());
    return !!change && (change.isOver ?? this.tell(changeText(change)));
  }

  private tell(text = uncheckedText): true {
    void this.toast.customToast('primaryToast', text, 'top', 8000);
    return true;
  }

  private async post<T>(
    id: string,
    { cartId, send, cleanUp = [] }: Purchase<T>,
    doubted: boolean,
  ): Promise<Placing<T> | { outcome: 'unsure'; failure: HttpFailure }> {
    const sent = await stayed(
      Promise.resolve()
        .then(send)
        .then(
          (answer) => ({ answer }),
          (reason: unknown) => ({ failure: failureOf(reason) }),
        ),
    );
    if ('failure' in sent) {
      const { failure } = sent;
      // A refusal may be due to an earlier post, which the server has finished since the look.
      if (doubted || failure.status < 400 || failure.status >= 500) return { outcome: 'unsure', failure };
      this.end(id, undefined);
      return { outcome: 'failed', failure };
    }
    this.end(id, 'placed');
    this.orderService.tellChange();
    const always = [() => this.cartService.removeCartFromStorage(cartId), () => this.visits.endSale()];
    for (const step of [...always, ...cleanUp]) {
      Promise.resolve(sent.answer).then(step).catch(logFailure('After an order'));
    }
    return { outcome: 'placed', answer: sent.answer };
  }

  private seenOpen<T>({ isOpen }: Purchase<T>): Promise<boolean> {
    return stayed(waitedFor(isOpen()).catch(() => false));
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

/** No step of a purchase is taken for somebody who has left since the one before. */
async function stayed<T>(step: Promise<T>): Promise<T> {
  const before = signOuts();
  const answer = await step;
  return signOuts() === before ? answer : dropped();
}

function without(stored: unknown, id: string): unknown[] {
  return Array.isArray(stored) ? stored.filter((other) => other !== id) : [];
}

function changeText({ newTotal }: { newTotal?: number }): string {
  return newTotal === undefined
    ? 'O pedido mudou. Confira antes de confirmar.'
    : `O total do pedido mudou para R$ ${numberToBRL(newTotal)}. Confira e confirme novamente.`;
}
