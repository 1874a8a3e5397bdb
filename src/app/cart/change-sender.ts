import type { Buyer } from '../markets/buyer';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { logFailure } from '../shell/core/log-failure';
import { type PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { arrivalOf } from './arrival-of';
import type { AskedQuantities } from './asked-quantities';
import { plainUpdate } from './cart-entries';
import { requestFailureOf } from './cart-failure';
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
  /** By `Buyer.key`: the last add, until the carts are read after it. */
  private readonly unproven = new Map<string, { buyer: Buyer; sent: Outcome }>();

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

  /** Whose carts couldn't be read after an add, and may hold it twice. */
  get buyersInDoubt(): Buyer[] {
    return [...this.unproven.values()].map(({ buyer }) => buyer);
  }

  /** The carts that the next change starts from: read anew where a lost one may have reached them since. */
  cartsFor(buyer: Buyer): Promise<Cart[] | undefined> {
    const unproven = this.unproven.get(buyer.key);
    if (unproven) return this.cartsAfter(buyer, unproven.sent);
    return this.lost ? read(this.cartService.cartLoad(buyer)) : this.read(buyer);
  }

  /** Never fails. */
  async send(change: QueuedChange, send: Send, carts: Cart[]): Promise<Outcome> {
    const { lost } = this;
    this.lost = undefined;
    if (lost && isSecondTry(change, lost.change) && arrivalOf(lost.added, lost.before, carts).isThere) {
      // The first try has reached the server after all.
      if (!change.complete) return { before: lost.before, after: carts, added: lost.added };
      send = change.complete;
    }

    let sent = await this.request(change, send, carts);
    if (sent.after && mayBeRepeated(sent)) sent = await this.request(change, send, sent.after);
    const { failure, after, ...rest } = sent;
    if (!failure) return sent;
    if (after && hasArrived(sent, after)) {
      await this.cartService.keepPricesAdded(after, sent.added);
      return { ...rest, after };
    }
    if (failure.because === 'lost' || failure.because === 'unknown') this.lost = { ...sent, change };
    return sent;
  }

  /**
   * The carts after a change. What a repeated request has added once more is taken out again. Undefined as long as no
   * answer comes.
   */
  async cartsAfter(buyer: Buyer, sent: Outcome): Promise<Cart[] | undefined> {
    if (sent.added.length > 0) this.unproven.set(buyer.key, { buyer, sent: { ...sent, after: undefined } });
    const carts = sent.after ?? (await this.read(buyer));
    if (!carts) return undefined;

    const { doubled } = arrivalOf(sent.added, sent.before, carts);
    for (const { cart, line, quantity } of doubled) {
      const setting = this.cartService.update(cart.id, plainUpdate(line, quantity));
      const failure = await setting.then(() => undefined, requestFailureOf);
      if (failure && isAnswerLost(failure)) return undefined;
    }
    this.unproven.delete(buyer.key);
    return doubled.length > 0 ? this.read(buyer) : carts;
  }

  /** Sends once, and reads the carts after a failure. */
  private async request(change: QueuedChange, send: Send, before: Cart[]): Promise<Sent> {
    const { cartService } = this;
    const { buyer, about } = change;
    if (!(await this.countFrom(before, change))) return { before, after: before, added: [] };

    // Forgets what was sent before.
    cartService.takeWrites();
    try {
      await send(buyer, before, change.quantity ?? quantityIn(before, about));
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
  private async countFrom(carts: Cart[], change: QueuedChange): Promise<boolean> {
    const { about, seen, quantity } = change;
    const shown = about.find ? seen?.carts.filter((cart) => about.find?.([cart])) : seen?.carts;
    const gone = shown?.find(({ id }) => !carts.some((cart) => cart.id === id));
    if (seen && gone && (await stayed(this.orderedCart.tellIfOrdered(gone.id)))) {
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

function hasArrived({ last, before, failure }: Sent, after: Cart[]): boolean {
  if (last?.added) return arrivalOf(last.added, before, after).isThere;
  // An update that was made isn't refused when it comes again.
  if (!last?.updated || failure?.because !== 'lost') return false;
  const { id, quantity, price } = last.updated;
  const line = after.flatMap(({ items }) => items).find((held) => held.id === id);
  return line?.quantity === quantity && (price === undefined || line.price === price);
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
