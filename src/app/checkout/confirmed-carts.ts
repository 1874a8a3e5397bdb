import { signal } from '@angular/core';
import { never } from '../device/never';
import { sleep } from '../device/sleep';
import type { Order } from '../orders/order.model';
import { isCalledOff } from '../orders/order-rules';
import { failureOf, type HttpFailure } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { aMoment } from '../shell/core/look-twice';
import type { PersonalDataService } from '../shell/core/personal-data.service';
import { untilKnown } from '../shell/core/until-known';
import { waitedFor } from '../shell/core/waited-for';
import type { Confirmation, Objection } from './confirmation';

export interface ConfirmedCart<T> {
  /** Of a cart or a package. */
  cartId: number | string;
  /** Another payment of an order, whose cart was ordered long ago. */
  isNewPayment?: boolean;
  /** The confirmation that may leave, or why none may. Asked for only while there is no order. */
  ready: () => Promise<Confirmation<T> | Objection>;
  /**
   * Looks for the order that has become of the cart. Undefined while the cart still waits for its order; rejects where
   * nobody knows. `isRefused`: the server has just said no, perhaps to a request that the line had repeated.
   */
  find: (isRefused: boolean) => Promise<Order | undefined>;
  /** Said if the app starts anew while nobody knows whether there is an order. */
  unknownText: string;
}

export type Ordering<T> =
  | { outcome: 'placed'; answer: T }
  /** No answer has told of the order. So it may be that of another tap or phone, and may have been called off since. */
  | { outcome: 'found'; order: Order }
  /** There is no order, and the customer may try again. */
  | { outcome: 'failed'; failure: HttpFailure }
  /** Nothing was sent. */
  | { outcome: 'held'; objection: Objection }
  /** There may be an order, and the server can't be asked. */
  | { outcome: 'unknown' }
  /** Nothing was sent: an earlier confirmation is being worked on, or has already become the order. */
  | { outcome: 'ignored' };

/** Of a cart that was confirmed since the app started. A cart that may simply be sent has no state. */
type CartState = 'sending' | 'placed' | 'unknown';

/**
 * Makes one order of one cart, however often it is confirmed and whatever happens to the server's answers. A lost answer
 * doesn't tell whether there is an order: then the next confirmation looks at the server first, and sends the cart again
 * only if it is still open.
 */
export class ConfirmedCarts {
  private readonly states = signal<Partial<Record<string, CartState>>>({});

  constructor(private readonly personalData: PersonalDataService) {}

  isPlaced(cartId: number | string): boolean {
    return this.states()[String(cartId)] === 'placed';
  }

  /** Never rejects. */
  async order<T>(cart: ConfirmedCart<T>): Promise<Ordering<T>> {
    const id = String(cart.cartId);
    const state = this.states()[id];
    if (state === 'sending') return { outcome: 'ignored' };
    // That the cart is an order says nothing of the order's new payment.
    const before = cart.isNewPayment && state === 'placed' ? undefined : state;

    this.setState(id, 'sending');
    const ordering = await this.lookAndSend(cart, before);
    const after = {
      placed: 'placed',
      found: 'placed',
      // Of a lost request the server may still make an order.
      failed: ordering.outcome === 'failed' && ordering.failure.status === 0 ? 'unknown' : undefined,
      unknown: 'unknown',
      held: before,
      ignored: before,
    } as const;
    this.setState(id, after[ordering.outcome]);
    return ordering;
  }

  private async lookAndSend<T>(cart: ConfirmedCart<T>, state?: CartState): Promise<Ordering<T>> {
    if (state) {
      const seen = await waitedFor(cart.find(false)).then((order) => ({ order }), logFailure('Former order'));
      const order = seen?.order;
      const isGone = !!order && isCalledOff(order);
      // A cart that was ordered may be open again: for another payment of its order, or since it is bought again.
      const isOpen = !!seen && !order;
      if (state === 'placed' && !isOpen && !isGone) return { outcome: 'ignored' };
      if (order) return { outcome: 'found', order };
      if (!isOpen) return { outcome: 'unknown' };
    }
    const ready = await cart.ready();
    return 'why' in ready ? { outcome: 'held', objection: ready } : this.send(cart, ready);
  }

  private async send<T>(
    { find, isNewPayment, unknownText }: ConfirmedCart<T>,
    { send }: Confirmation<T>,
  ): Promise<Ordering<T>> {
    const look = async (isRefused: boolean): Promise<Ordering<T> | undefined> => {
      // Nobody is told of a failure whose order exists, and that may have been made just before the refusal.
      if (isRefused) await sleep(aMoment);
      const order = await find(isRefused);
      return order && { outcome: 'found', order };
    };
    try {
      const sending = send();
      const refused = sending.then(never, (reason: unknown) => failureOf(reason).status === 401 || never());
      const known = untilKnown<Ordering<T>>(async () => ({ outcome: 'placed', answer: await sending }), look);
      this.personalData.sayAnyway(unknownText, Promise.race([known, refused]));
      return await known;
    } catch (reason) {
      const failure = failureOf(reason);
      // An order may stay as it is while its new card is being charged.
      const mayBePaid = isNewPayment && failure.status === 0;
      return failure.unanswered || mayBePaid ? { outcome: 'unknown' } : { outcome: 'failed', failure };
    }
  }

  private setState(id: string, state: CartState | undefined): void {
    this.states.update((states) => ({ ...states, [id]: state }));
  }
}
