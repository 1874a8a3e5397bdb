import type { Buyer } from '../markets/buyer';
import { logFailure } from '../shell/core/log-failure';
import { type PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { requestFailureOf } from './cart-failure';
import type { Cart, CartProductEntry } from './cart.model';
import type { CartService } from './cart.service';
import { quantityIn } from './change-subject';
import { hasArrived } from './has-arrived';
import type { QueuedChange, Send } from './queued-change';

/** How a change ended. */
export type Outcome = Accepted | Failed;

export interface Accepted {
  done: true;
  before: Cart[];
  /** Only where the carts had to be read to know that the server has the change. */
  after?: Cart[];
  added: CartProductEntry[];
}

export interface Failed {
  done: false;
  reason: unknown;
  /**
   * - `unsent`: the carts couldn't be read, without which nobody knows what to send.
   * - `refused`: the server said no.
   * - `lost`: no answer came, and the carts don't have it.
   * - `unknown`: no answer came, and the carts couldn't be read either.
   */
  because: 'unsent' | 'refused' | 'lost' | 'unknown';
}

/**
 * Sends a change and finds out whether the server has it. A missing answer is no refusal, nor is that of a gateway or
 * of a server that broke down: then the carts are read again to find out.
 */
export class ChangeSender {
  /** The last change, where no answer came and the carts didn't show it. It may still reach the server. */
  private lost?: { change: QueuedChange; before: Cart[]; added: CartProductEntry[] };

  constructor(
    private readonly cartService: CartService,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => (this.lost = undefined));
  }

  /** The carts that the next change starts from: read anew where a lost one may have reached them since. */
  cartsFor(buyer: Buyer): Promise<Cart[] | undefined> {
    const reading = this.lost ? this.cartService.cartLoad(buyer) : this.cartService.knownCarts(buyer);
    return stayed(reading.catch(logFailure('Carts')));
  }

  /** Never fails. */
  async send(change: QueuedChange, carts: Cart[]): Promise<Outcome> {
    const { lost } = this;
    this.lost = undefined;
    let { send } = change;
    if (lost && isSecondTry(change, lost.change) && hasArrived(change, lost.before, carts, lost.added)) {
      // The first try has reached the server after all.
      if (!change.complete) return { done: true, before: lost.before, after: carts, added: lost.added };
      send = change.complete;
    }
    const outcome = await this.request(change, send, carts);
    if (outcome.done || requestFailureOf(outcome.reason).status !== 404) return outcome;

    // The cart was ordered or emptied elsewhere: the change goes to those that are open now.
    const openCarts = await this.read(change.buyer);
    if (!openCarts) return { ...outcome, because: 'unknown' };
    return this.request(change, change.send, openCarts);
  }

  private async request(change: QueuedChange, send: Send, before: Cart[]): Promise<Outcome> {
    const { cartService } = this;
    const { buyer, about } = change;
    // Forgets what was added before.
    cartService.takeAdded();
    try {
      await send(buyer, before, change.quantity ?? quantityIn(before, about));
      return { done: true, before, added: cartService.takeAdded() };
    } catch (reason) {
      const added = cartService.takeAdded();
      const { unanswered, status } = requestFailureOf(reason);
      if (!unanswered && status < 500) return { done: false, reason, because: 'refused' };

      const after = await this.read(buyer);
      if (after && hasArrived(change, before, after, added)) return { done: true, before, after, added };
      this.lost = { change, before, added };
      return { done: false, reason, because: after ? 'lost' : 'unknown' };
    }
  }

  read(buyer: Buyer): Promise<Cart[] | undefined> {
    return stayed(this.cartService.cartLoad(buyer).catch(logFailure('Carts')));
  }
}

function isSecondTry(change: QueuedChange, former: QueuedChange): boolean {
  return (
    change.contents !== undefined &&
    change.contents === former.contents &&
    change.buyer.key === former.buyer.key &&
    change.about.name === former.about.name
  );
}
