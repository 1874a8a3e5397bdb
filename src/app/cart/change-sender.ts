import type { Buyer } from '../markets/buyer';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { logFailure } from '../shell/core/log-failure';
import { type PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { arrivalOf } from './arrival-of';
import type { AskedQuantities } from './asked-quantities';
import { plainUpdate } from './cart-entries';
import { CartFailure, requestFailureOf } from './cart-failure';
import type { Cart, CartProductEntry, CartWrite } from './cart.model';
import type { CartService } from './cart.service';
import { quantityIn } from './change-subject';
import type { OrderedCartService } from './ordered-cart.service';
import type { QueuedChange, Send } from './queued-change';

/** What has become of a change. */
export interface Outcome {
  before: Cart[];
  /** Where the carts had to be read to find it out. */
  after?: Cart[];
  added: CartProductEntry[];
  /** None where the server has the change. */
  failure?: Failure;
}

export interface Failure {
  reason: unknown;
  /**
   * - `refused`: the server said no.
   * - `gone`: it no longer has the cart or the line.
   * - `lost`: no answer came, and the carts don't show the change.
   * - `unknown`: the carts couldn't be read either.
   */
  because: 'refused' | 'gone' | 'lost' | 'unknown';
}

type Unproven = Pick<Outcome, 'before' | 'added'> & { buyer: Buyer };

/** Of one run of a change's requests. */
interface Sent extends Outcome {
  /** The request that failed; none where nothing was sent. */
  last?: CartWrite;
}

/**
 * Sends a change and finds out what the server has made of it. A failure alone doesn't tell: the answer may be lost, and
 * where the connection has silently repeated a request, a refusal is that of the second one. Then the carts are read.
 */
export class ChangeSender {
  /** The last change that has failed without a clear answer. It may still reach the server. */
  private lost?: Outcome & { change: QueuedChange };
  /** By `Buyer.key`: the last add, until the carts are read after it. It may be in there twice. */
  private readonly unproven = new Map<string, Unproven>();

  constructor(
    private readonly cartService: CartService,
    private readonly orderedCart: OrderedCartService,
    private readonly asked: AskedQuantities,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => {
      this.lost = undefined;
      this.unproven.clear();
    });
  }

  /** Whose carts are yet to be read after an add. */
  get buyersInDoubt(): Buyer[] {
    return [...this.unproven.values()].map(({ buyer }) => buyer);
  }

  /** The carts that a change starts from: read anew where something may have reached them since. */
  async cartsFor({ buyer, contents }: QueuedChange): Promise<Cart[] | undefined> {
    const unproven = this.unproven.get(buyer.key);
    // What another phone has added meanwhile would look like a repeated add.
    const age = contents === undefined ? undefined : 10_000;
    const carts = await read(this.cartService.knownCarts(buyer, unproven || this.lost ? 0 : age));
    return carts && unproven ? this.cartsAfter(buyer, { ...unproven, after: carts }) : carts;
  }

  /** Never fails. */
  async send(change: QueuedChange, send: Send, carts: Cart[]): Promise<Outcome> {
    const { lost } = this;
    this.lost = undefined;
    if (lost && isSecondTry(change, lost.change) && arrivalOf(lost.added, lost.before, carts).isThere) {
      // The first try has reached the server after all.
      if (!change.complete) return this.arrived(lost, carts);
      send = change.complete;
    }

    let sent = await this.request(change, send, carts);
    if (sent.after && mayBeRepeated(sent)) sent = await this.request(change, send, sent.after);
    const { failure, after } = sent;
    if (!failure) return sent;
    if (after && hasArrived(change, sent, after)) return this.arrived(sent, after);
    if (failure.because === 'lost' || failure.because === 'unknown') {
      this.lost = { ...sent, change };
      this.doubt({ ...sent, buyer: change.buyer });
    }
    return sent;
  }

  /**
   * The carts after a change. What a repeated request has added once more is taken out again. Undefined as long as no
   * answer comes.
   */
  async cartsAfter(
    buyer: Buyer,
    { before, after, added }: Omit<Outcome, 'failure'>,
  ): Promise<Cart[] | undefined> {
    this.doubt({ buyer, before, added });
    const carts = after ?? (await this.read(buyer));
    if (!carts) return undefined;

    const { doubled } = arrivalOf(added, before, carts);
    for (const { cart, line, quantity } of doubled) {
      const setting = this.cartService.update(cart.id, plainUpdate(line, quantity));
      const failure = await setting.then(() => undefined, requestFailureOf);
      if (failure && isAnswerLost(failure)) return undefined;
    }
    this.unproven.delete(buyer.key);
    return doubled.length > 0 ? this.read(buyer) : carts;
  }

  private async arrived({ before, added }: Outcome, after: Cart[]): Promise<Outcome> {
    await this.cartService.keepPricesAdded(after, added);
    return { before, after, added };
  }

  private doubt(unproven: Unproven): void {
    if (unproven.added.length > 0) this.unproven.set(unproven.buyer.key, unproven);
  }

  /** Sends once, and reads the carts after a failure. */
  private async request(change: QueuedChange, send: Send, before: Cart[]): Promise<Sent> {
    const { cartService } = this;
    const { buyer, about } = change;
    const mustSend = await stayed(this.settleQuantity(before, change).catch(logFailure('Former cart')));
    if (mustSend === undefined) return { before, added: [], failure: unread() };
    if (!mustSend) return { before, after: before, added: [] };

    // Forgets what was sent before.
    cartService.takeWrites();
    try {
      await send(before, change.quantity ?? quantityIn(before, about));
      return { before, added: addedBy(cartService.takeWrites()) };
    } catch (reason) {
      const writes = cartService.takeWrites();
      const after = await this.read(buyer);
      const because = after ? causeOf(reason) : 'unknown';
      return { before, after, added: addedBy(writes), last: writes.at(-1), failure: { reason, because } };
    }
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

  private read(buyer: Buyer): Promise<Cart[] | undefined> {
    return read(this.cartService.knownCarts(buyer));
  }
}

/** Without the carts nobody knows what to send. */
export function unread(): Failure {
  return { reason: CartFailure.ofUpdate(), because: 'lost' };
}

function read(carts: Promise<Cart[]>): Promise<Cart[] | undefined> {
  return stayed(carts.catch(logFailure('Carts')));
}

function causeOf(reason: unknown): Failure['because'] {
  const failure = requestFailureOf(reason);
  if (isAnswerLost(failure)) return 'lost';
  return failure.status === 404 ? 'gone' : 'refused';
}

/** An add would be there twice. Whatever sets or deletes has the same result, and starts from the carts of then. */
function mayBeRepeated({ failure, last }: Sent): boolean {
  return (failure?.because === 'lost' || failure?.because === 'gone') && !!last && !last.added;
}

function hasArrived(change: QueuedChange, { last, before, failure }: Sent, after: Cart[]): boolean {
  if (last?.added) return arrivalOf(last.added, before, after).isThere;
  // An update that was made isn't refused when it comes again.
  if (!last?.updated || failure?.because !== 'lost') return false;
  const { id, quantity, price } = last.updated;
  // Further requests should have followed an update to another quantity than that of the change.
  const isLast = change.quantity === undefined || change.quantity === quantity;
  const line = after.flatMap(({ items }) => items).find((held) => held.id === id);
  return isLast && line?.quantity === quantity && (price === undefined || line.price === price);
}

/** An update sets the quantity anew, so adds before it don't count. */
function addedBy(writes: CartWrite[]): CartProductEntry[] {
  const lastUpdate = writes.findLastIndex(({ updated }) => !!updated);
  return writes.slice(lastUpdate + 1).flatMap(({ added = [] }) => added);
}

function isSecondTry(change: QueuedChange, former: QueuedChange): boolean {
  return (
    change.contents !== undefined &&
    change.contents === former.contents &&
    change.buyer.key === former.buyer.key &&
    change.about.name === former.about.name
  );
}
