import type { Buyer } from '../markets/buyer';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { logFailure } from '../shell/core/log-failure';
import { type PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { arrivalsOf, hasAll } from './arrival-of';
import type { AskedQuantities } from './asked-quantities';
import { CartFailure, requestFailureOf } from './cart-failure';
import type { Cart, CartProductEntry, CartWrite } from './cart.model';
import type { CartService } from './cart.service';
import { quantityIn } from './change-subject';
import type { OrderedCartService } from './ordered-cart.service';
import type { QueuedChange, Send } from './queued-change';

/** What has become of a change. */
export interface Outcome {
  /** The carts that it started from, and what was added to them. */
  before: Cart[];
  added: CartProductEntry[];
  /** None where the server has the change. */
  failure?: Failure;
}

export interface Failure {
  reason: unknown;
  /**
   * - `refused`: the server said no.
   * - `lost`: no answer came, and the carts don't show the change.
   * - `unknown`: the carts couldn't be read either.
   */
  because: 'refused' | 'lost' | 'unknown';
}

/** Sends a change and finds out what the server has made of it. */
export class ChangeSender {
  /** The last change with an add that got no answer, and that the carts lack. It may still reach the server. */
  private lost?: QueuedChange;

  constructor(
    private readonly cartService: CartService,
    private readonly orderedCart: OrderedCartService,
    private readonly asked: AskedQuantities,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => (this.lost = undefined));
  }

  /** Never fails. */
  async send(change: QueuedChange): Promise<Outcome> {
    const carts = await this.cartsFor(change);
    if (!carts) return { before: [], added: [], failure: unsent(change) };
    const { lost } = this;
    this.lost = undefined;
    const former = change.lostAdd ?? (lost && isSecondTry(change, lost) ? lost.lostAdd : undefined);
    const hasArrived = former && hasAll(arrivalsOf(former.added, former.before, carts));
    if (hasArrived && !change.complete) return this.arrived(former, carts);
    const send = (hasArrived && change.complete) || change.send;

    const first = await this.request(change, send, carts);
    const outcome = first.again ? await this.request(change, send, first.again) : first;
    const { failure, added } = outcome;
    if (failure && failure.because !== 'refused' && added.length > 0) {
      change.lostAdd = outcome;
      this.lost = change;
    }
    return outcome;
  }

  /** Undefined while no answer comes. */
  read(buyer: Buyer, carts = this.cartService.knownCarts(buyer)): Promise<Cart[] | undefined> {
    return stayed(carts.catch(logFailure('Carts')));
  }

  /** The carts to start from. Where they can't be read, a known line can still be set or deleted; an add might be sent twice. */
  private async cartsFor({ buyer, about, quantity, lostAdd }: QueuedChange): Promise<Cart[] | undefined> {
    const { cartService } = this;
    const carts = await this.read(buyer, this.lost || lostAdd ? cartService.cartLoad(buyer) : undefined);
    const known = cartService.cartsOf(buyer);
    return carts ?? (quantity !== undefined && about.find?.(known) ? known : undefined);
  }

  /**
   * Sends once, and looks into the carts after a failure: the answer may be lost, and where the connection has silently
   * repeated a request, a refusal is that of the second one. `again` are the carts for another try.
   */
  private async request(
    change: QueuedChange,
    send: Send,
    before: Cart[],
  ): Promise<Outcome & { again?: Cart[] }> {
    const { cartService } = this;
    const { buyer, about } = change;
    const mustSend = await stayed(this.settleQuantity(before, change).catch(logFailure('Former cart')));
    if (mustSend === undefined) return { before, added: [], failure: unsent(change) };
    if (!mustSend) return { before, added: [] };

    // Forgets what was sent before.
    cartService.takeWrites();
    try {
      await send(before, change.quantity ?? quantityIn(before, about));
      return { before, added: addedBy(cartService.takeWrites()) };
    } catch (reason) {
      const writes = cartService.takeWrites();
      const last = writes.at(-1);
      const sent = { before, added: addedBy(writes) };
      const after = await this.read(buyer);
      if (!after) return { ...sent, failure: { reason, because: 'unknown' } };
      const failure = requestFailureOf(reason);
      const isLost = isAnswerLost(failure);
      const isDone = last?.added
        ? hasAll(arrivalsOf(sent.added, before, after))
        : isLost && isSet(after, change, last);
      if (isDone) return this.arrived(sent, after);
      // An add would be there twice. Whatever sets or deletes has the same result, and starts from the carts of then.
      const mayRepeat = last && !last.added && (isLost || failure.status === 404);
      return {
        ...sent,
        failure: { reason, because: isLost ? 'lost' : 'refused' },
        again: mayRepeat ? after : undefined,
      };
    }
  }

  private async arrived({ before, added }: Outcome, after: Cart[]): Promise<Outcome> {
    await this.cartService.keepPricesAdded(after, added);
    return { before, added };
  }

  /**
   * Settles what the change's line is to hold, now that the carts are known. False where nothing is left to send: what
   * was ordered meanwhile isn't bought again, so only the units count that the tap has added to it.
   */
  private async settleQuantity(carts: Cart[], change: QueuedChange): Promise<boolean> {
    const { about, seen, quantity } = change;
    const shown = about.find ? seen?.carts.filter((cart) => about.find?.([cart])) : seen?.carts;
    const gone = shown?.find(({ id }) => !carts.some((cart) => cart.id === id));
    if (seen && gone && (await this.orderedCart.tellIfOrdered(gone.id))) {
      // Told once, and counted once.
      change.seen = undefined;
      if (quantity !== undefined) change.more = quantity - seen.quantity;
      if (change.more !== undefined && change.more <= 0) return false;
    }
    this.asked.countFrom(carts, change);
    return true;
  }
}

/** Without the carts nobody knows what to send, nor without the customer for whom a salesperson buys. */
function unsent({ buyer }: QueuedChange): Failure {
  return buyer.lacksCustomer
    ? { reason: CartFailure.ofAdd(), because: 'refused' }
    : { reason: CartFailure.ofUpdate(), because: 'lost' };
}

/** Whether an update is in the carts, though no answer came: one that was made isn't refused when it comes again. */
function isSet(carts: Cart[], change: QueuedChange, { updated }: CartWrite = {}): boolean {
  if (!updated) return false;
  const { id, price, quantity } = updated;
  const line = carts.flatMap(({ items }) => items).find((held) => held.id === id);
  // Further requests should have followed an update to another quantity than that of the change.
  return line?.quantity === (change.quantity ?? quantity) && (price === undefined || line.price === price);
}

/** An update sets the quantity anew, so adds before it don't count. */
function addedBy(writes: CartWrite[]): CartProductEntry[] {
  const lastUpdate = writes.findLastIndex(({ updated }) => !!updated);
  return writes.slice(lastUpdate + 1).flatMap(({ added = [] }) => added);
}

function isSecondTry(change: QueuedChange, former: QueuedChange): boolean {
  const wanted = ({ contents, promised }: QueuedChange) => contents ?? promised;
  return (
    wanted(change) === wanted(former) &&
    change.buyer.key === former.buyer.key &&
    change.about.name === former.about.name
  );
}
