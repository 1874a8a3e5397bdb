import type { Buyer } from '../markets/buyer';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';
import { arrivalsOf, hasAll } from './arrival-of';
import type { AskedQuantities } from './asked-quantities';
import { CartFailure, requestFailureOf } from './cart-failure';
import type { Cart, CartProductEntry, CartWrite } from './cart.model';
import type { CartService } from './cart.service';
import { quantityIn } from './change-subject';
import type { OrderedCartService } from './ordered-cart.service';
import type { QueuedChange } from './queued-change';

/** What has become of a change. */
export interface Outcome {
  /** The carts that it started from, and what was added to them. */
  before: Cart[];
  added: CartProductEntry[];
  /** None where the server has the change. */
  failure?: Failure;
}

/** The server said no; or no answer came, and the carts lack the change, or couldn't be read either. */
export interface Failure {
  because: 'refused' | 'lost' | 'unknown';
  reason: unknown;
}

/** Sends a change and finds out what the server has made of it. */
export class ChangeSender {
  /** The last add that got no answer, and that the carts lacked. It may still reach the server. */
  private lost?: Outcome & { change: QueuedChange };

  constructor(
    private readonly cartService: CartService,
    private readonly orderedCart: OrderedCartService,
    private readonly asked: AskedQuantities,
  ) {}

  /** Never fails. */
  async send(change: QueuedChange): Promise<Outcome> {
    const { lost } = this;
    const carts = await this.cartsFor(change);
    if (!carts) return unsent;
    this.lost = undefined;
    if (lost && isSameWish(change, lost.change) && hasAll(arrivalsOf(lost.added, lost.before, carts)))
      return this.arrived(lost, carts);
    const outcome = await this.request(change, carts);
    const { added, failure } = outcome;
    const mayArrive = failure && failure.because !== 'refused' && added.length > 0;
    if (mayArrive) this.lost = { ...outcome, change };
    return outcome;
  }

  /** Undefined where no answer comes. */
  read(buyer: Buyer): Promise<Cart[] | undefined> {
    const { cartService, lost } = this;
    // Only a new read tells whether a lost add has arrived meanwhile.
    const reading = lost ? cartService.cartLoad(buyer) : cartService.knownCarts(buyer);
    return reading.catch(logFailure('Carts'));
  }

  /** Where the carts can't be read, a known line can be set or deleted all the same. An add might come twice. */
  private async cartsFor({ buyer, about, quantity }: QueuedChange): Promise<Cart[] | undefined> {
    // Nobody's carts can be read, and an add to them fails by itself.
    if (buyer.lacksCustomer) return [];
    const carts = await this.read(buyer);
    const known = this.cartService.cartsOf(buyer);
    return carts ?? (quantity !== undefined && about.find?.(known) ? known : undefined);
  }

  /**
   * A failure alone doesn't tell what became of a change: the answer may be lost, and where the connection has silently
   * repeated a request, a refusal is that of the second one. So the carts are read then.
   */
  private async request(change: QueuedChange, before: Cart[], isRepeated = false): Promise<Outcome> {
    const { cartService } = this;
    const { about, buyer, quantity } = change;
    const target = await this.targetOf(change, before).catch(logFailure('Former cart'));
    if (target === undefined) return unsent;
    // Counted units may have been ordered, or have arrived late.
    const isReached = quantity !== undefined && change.target === quantityIn(before, about);
    if (isReached) return { before, added: [] };

    // Forgets what was sent before.
    cartService.takeWrites();
    try {
      await change.send(before, target);
      return { before, added: addedBy(cartService.takeWrites()) };
    } catch (reason) {
      const writes = cartService.takeWrites();
      const last = writes.at(-1);
      const sent = { before, added: addedBy(writes) };
      const answer = requestFailureOf(reason);
      const isLost = isAnswerLost(answer);
      const failure: Failure = { reason, because: isLost ? 'lost' : 'refused' };
      if (!last) return { ...sent, failure };
      // A lost add may have been made, and a line or cart that the server doesn't know is gone.
      const mayDiffer = last.added ? isLost : answer.status === 404;
      if (mayDiffer) cartService.expectChange(buyer, before);
      const after = await this.read(buyer);
      if (!after) return { ...sent, failure: { reason, because: 'unknown' } };

      // An add would be there twice. Whatever sets or deletes has the same result, and starts from the carts of then.
      const mayRepeat = !isRepeated && !last.added && (isLost || answer.status === 404);
      if (mayRepeat) return this.request(change, after, true);
      // An update that was made isn't refused when it comes again.
      const isSet = isLost && !!last.updated && quantity !== undefined && quantityIn(after, about) === target;
      const isThere = last.added ? hasAll(arrivalsOf(sent.added, before, after)) : isSet;
      return isThere ? this.arrived(sent, after) : { ...sent, failure };
    }
  }

  private async arrived({ before, added }: Outcome, after: Cart[]): Promise<Outcome> {
    await this.cartService.keepPricesAdded(after, added);
    return { before, added };
  }

  /**
   * What the change's line is to hold: what the screen shows since the tap. But where the cart that it showed was ordered
   * meanwhile, or it showed no line, the tap only adds its units to whatever is there by now.
   */
  private async targetOf(change: QueuedChange, carts: Cart[]): Promise<number> {
    const { about, seen, quantity, more, target } = change;
    if (target !== undefined) return target;

    const held = quantityIn(carts, about);
    const shown = about.find ? seen.carts.filter((cart) => about.find?.([cart])) : seen.carts;
    const gone = shown.find(({ id }) => !carts.some((cart) => cart.id === id));
    const isOrdered = !!gone && (await this.orderedCart.tellIfOrdered(gone.id));
    if (quantity !== undefined && shown.length > 0 && !isOrdered) return quantity;

    const units = quantity === undefined ? more : quantity - seen.quantity;
    if (units === undefined) return held;
    const total = Math.max(isOrdered ? held : 0, held + units);
    this.asked.setTarget(change, total);
    return total;
  }
}

/** Without the carts nobody knows what to send. */
const unsent: Outcome = {
  before: [],
  added: [],
  failure: { reason: CartFailure.ofUpdate(), because: 'lost' },
};

/** An update sets the quantity anew, so adds before it don't count. */
function addedBy(writes: CartWrite[]): CartProductEntry[] {
  const lastUpdate = writes.findLastIndex(({ updated }) => !!updated);
  return writes.slice(lastUpdate + 1).flatMap(({ added = [] }) => added);
}

/** Another try of the same change, or what the customer asks for again after its failure. */
function isSameWish(change: QueuedChange, former: QueuedChange): boolean {
  const wish = ({ buyer, about, contents, quantity }: QueuedChange) => [
    buyer.key,
    about.name,
    contents,
    quantity,
  ];
  return sameValues(wish(change), wish(former));
}
