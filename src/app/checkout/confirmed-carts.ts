import type { StorageService } from '../device/storage.service';
import { failureOf, type HttpFailure } from '../shell/core/http-failure';
import { type PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { untilKnown } from '../shell/core/until-known';
import { waitedFor } from '../shell/core/waited-for';
import type { Confirmation, Objection } from './confirmation';

/** Found in place of an answer: the cart has an order, but that was cancelled or has expired. Its goods never come. */
export class CalledOff {
  constructor(readonly orderId: number) {}
}

interface ConfirmedCart<T> {
  /** Of a cart or a package. */
  cartId: number | string;
  /** The confirmation that may leave, or why none may. Asked for only while there is no order. */
  ready: () => Promise<Confirmation<T> | Objection>;
  /**
   * Looks what has become of the cart, and answers what `send` would have answered. Undefined while it still waits for
   * that request; rejects where the server shows neither the cart nor its order.
   */
  find: () => Promise<T | CalledOff | undefined>;
}

export type Ordering<T> =
  | { outcome: 'placed'; answer: T }
  | { outcome: 'called off'; orderId: number }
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

/** What the server shows of a cart that was sent before; 'unknown' where it shows neither the cart nor an order. */
type Found<T> = { cart: 'open' } | { cart: 'ordered'; answer: T | CalledOff } | { cart: 'unknown' };

/**
 * Makes one order of one cart, however often it is confirmed and whatever happens to the server's answers.
 *
 * A lost answer doesn't tell whether there is an order. So a cart is noted on the phone before it is sent, and the
 * note is removed only by a clear answer: an order or a refusal. While a cart is noted, also after the app was closed,
 * the next confirmation looks at the server first, and sends the cart again only if it is still open.
 */
export class ConfirmedCarts {
  private readonly states = this.personalData.keptSignal<Partial<Record<string, CartState>>>({});

  constructor(
    private readonly storage: StorageService,
    private readonly personalData: PersonalDataService,
  ) {}

  /** Never rejects, and doesn't end for somebody who signed out. */
  async order<T>(cart: ConfirmedCart<T>): Promise<Ordering<T>> {
    const id = String(cart.cartId);
    const before = this.states()[id];
    if (before === 'sending') return { outcome: 'ignored' };

    this.setState(id, 'sending');
    const ordering = await stayed(this.lookAndSend(cart, before));
    const after = {
      placed: 'placed',
      'called off': 'placed',
      failed: undefined,
      unknown: 'unknown',
      held: before,
      ignored: before,
    } as const;
    this.setState(id, after[ordering.outcome]);
    return ordering;
  }

  private async lookAndSend<T>(cart: ConfirmedCart<T>, state?: CartState): Promise<Ordering<T>> {
    const wasPlaced = state === 'placed';
    // The note alone wouldn't do: the phone's store may fail to read it.
    const lacksAnswer = state === 'unknown' || (await stayed(this.isNoted(cart.cartId)));
    if (wasPlaced || lacksAnswer) {
      const found = await stayed(this.lookUp(cart));
      const isCalledOff = found.cart === 'ordered' && found.answer instanceof CalledOff;
      // A cart that was ordered may be open again: for another payment of its order, or since it is bought again.
      if (wasPlaced && found.cart !== 'open' && !isCalledOff) return { outcome: 'ignored' };
      if (found.cart === 'ordered') return this.placed(cart, found.answer);
      if (found.cart === 'unknown') return { outcome: 'unknown' };
    }

    const ready = await stayed(cart.ready());
    if ('why' in ready) return { outcome: 'held', objection: ready };
    return this.send(cart, ready, lacksAnswer);
  }

  /** `lacksAnswer`: the server may still be making an order of an earlier request for the same cart. */
  private async send<T>(
    cart: ConfirmedCart<T>,
    { send }: Confirmation<T>,
    lacksAnswer: boolean,
  ): Promise<Ordering<T>> {
    await stayed(this.note(cart.cartId));
    try {
      return this.placed(cart, await stayed(untilKnown(send, cart.find)));
    } catch (reason) {
      const failure = failureOf(reason);
      if (failure.unanswered) return { outcome: 'unknown' };
      const isRefusal = failure.status >= 400 && failure.status < 500;
      // Else the note stays, as the server may still be at work on a request that it hasn't answered.
      if (isRefusal && !lacksAnswer) this.removeNote(cart.cartId);
      return { outcome: 'failed', failure };
    }
  }

  private async lookUp<T>({ find }: ConfirmedCart<T>): Promise<Found<T>> {
    try {
      const answer = await waitedFor(find());
      return answer === undefined ? { cart: 'open' } : { cart: 'ordered', answer };
    } catch {
      return { cart: 'unknown' };
    }
  }

  private placed<T>({ cartId }: ConfirmedCart<T>, answer: T | CalledOff): Ordering<T> {
    this.removeNote(cartId);
    return answer instanceof CalledOff
      ? { outcome: 'called off', orderId: answer.orderId }
      : { outcome: 'placed', answer };
  }

  private async isNoted(cartId: number | string): Promise<boolean> {
    const noted = await this.storage.get('unconfirmedCarts');
    return Array.isArray(noted) && noted.includes(String(cartId));
  }

  private async note(cartId: number | string): Promise<void> {
    const id = String(cartId);
    await this.storage.update('unconfirmedCarts', (noted) => [...without(noted, id), id]);
  }

  private removeNote(cartId: number | string): void {
    void this.storage.update('unconfirmedCarts', (noted) => without(noted, String(cartId)));
  }

  private setState(id: string, state: CartState | undefined): void {
    this.states.update((states) => ({ ...states, [id]: state }));
  }
}

function without(noted: unknown, id: string): unknown[] {
  return Array.isArray(noted) ? noted.filter((other) => other !== id) : [];
}
