import { Injectable, untracked } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import { capTexts } from '../products/quantity-rules';
import { failureText } from '../shell/core/failure-text';
import { logFailure } from '../shell/core/log-failure';
import { PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { ToastService } from '../shell/core/toast.service';
import { arrivalOf } from './arrival-of';
import { AskedQuantities } from './asked-quantities';
import { CartFailure } from './cart-failure';
import type { Cart } from './cart.model';
import { CartService } from './cart.service';
import { ChangeSender, type Failure, type Outcome, unread } from './change-sender';
import type { ChangeSubject } from './change-subject';
import { OrderedCartService } from './ordered-cart.service';
import type { CartWish, QueuedChange, Send } from './queued-change';

export type { CartWish, Send } from './queued-change';

/** In milliseconds after the last tap on a stepper. */
const tapPause = 600;
/** In milliseconds, between the tries of what gets no answer. */
const retryPauses = [1200, 2400, 3600, 3600];

const goneText = 'Ops! Este produto não está mais no carrinho.';

/**
 * The one queue of all changes of carts. It outlives the screens: what a customer asked for is sent, and its failure
 * told, wherever he is by then.
 *
 * - At the tap: cards, pages and cart show at once what the customer asked for, by `quantityOf`.
 * - In turn: one change is sent at a time. After each the carts are read, and the next one starts from those.
 * - Repeated by the connection: what an add has put into the carts once more is taken out again.
 * - Refused: a toast says why, and all screens show again what the carts hold.
 * - Without an answer: the carts are read. If they have the change, all is well. If not, a stepper's is sent again for
 *   some seconds, and any other counts as refused.
 * - Late: an unanswered request may still arrive. So before an add is tried again, the carts are searched for it.
 * - Ordered elsewhere: the customer is told, and only what he has added since his last look begins a new cart.
 */
@Injectable({ providedIn: 'root' })
export class CartChangesService {
  private readonly asked = new AskedQuantities(this.cartService, this.visits, this.personalData);
  private readonly sender = new ChangeSender(
    this.cartService,
    this.orderedCart,
    this.asked,
    this.personalData,
  );
  /** Changes that are not in the queue yet, each with the timer that will put it there. */
  private readonly waiting = new Map<QueuedChange, ReturnType<typeof setTimeout>>();
  /** The queue: a promise for each change, false when it has failed. They end one after the other. */
  private readonly turns = new Map<QueuedChange, Promise<boolean>>();
  private lastTurn: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly cartService: CartService,
    private readonly orderedCart: OrderedCartService,
    private readonly visits: VisitService,
    private readonly toast: ToastService,
    private readonly personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => {
      for (const change of this.waiting.keys()) this.stopWaiting(change);
      // A turn that was interrupted by the sign-out never ends.
      this.turns.clear();
      this.lastTurn = Promise.resolve();
    });
  }

  /** What the customer asked for last, else what the cart holds; 0 for none. Reads signals. */
  quantityOf(about: ChangeSubject): number {
    return this.asked.quantityOf(about);
  }

  /** For what sets a line's quantity, as steppers do: sends once the taps have stopped. */
  later(wish: CartWish, send: Send): void {
    this.wait(this.begin({ ...wish, send, retryPauses }), tapPause);
  }

  /** Sends a change once all earlier ones are through. True when the server has it. */
  async now(wish: CartWish, send: Send): Promise<boolean> {
    const { failure } = await this.enqueue(this.begin({ ...wish, send }));
    return !failure;
  }

  /**
   * As `now`, for what adds `contents` to whatever the carts hold. When the first try got no answer and its goods are
   * there at the second one, they aren't added again. `complete` then changes them where the second try asks for
   * something else, such as another way of delivery.
   */
  async once(wish: CartWish, contents: unknown, send: Send, complete?: Send): Promise<boolean> {
    const change = { ...wish, send, contents: JSON.stringify(contents), complete };
    const { failure } = await this.enqueue(this.begin(change));
    return !failure;
  }

  /** As `now`, for deletions and checks: a failure isn't told to the customer but thrown. */
  async quietly(wish: CartWish, send: Send): Promise<void> {
    const { failure } = await this.enqueue(this.begin({ ...wish, send, quiet: true }));
    if (failure) throw failure.reason;
  }

  /** Sends all that waits, and answers once the carts are read after the last change. False when any has failed. */
  async settled(): Promise<boolean> {
    let allWell = true;
    for (const buyer of this.sender.buyersInDoubt) this.readLater(buyer);
    while (this.waiting.size + this.turns.size > 0) {
      for (const change of this.waiting.keys()) {
        // Somebody waits, so there is one more try at most.
        change.retryPauses = change.retryPauses?.slice(0, 1);
        void this.enqueue(change);
      }
      const results = await Promise.all(this.turns.values());
      if (results.includes(false)) allWell = false;
    }
    return allWell;
  }

  /** Shows what the customer asked for, in place of what still waits about the same line. */
  private begin(change: QueuedChange): QueuedChange {
    const { buyer, about } = change;
    const waiting = this.findAbout(change, [...this.waiting.keys()]);
    // What adds its contents says nothing of a quantity that waits: that one is sent before it.
    const replaced = change.contents === undefined ? waiting : undefined;
    if (waiting && !replaced) void this.enqueue(waiting);
    change.seen = replaced?.seen ?? {
      // A change that is under way may be about to learn that the cart which the screen still shows was ordered.
      carts: this.findAbout(change)?.seen?.carts ?? untracked(() => this.cartService.cartsOf(buyer)),
      quantity: untracked(() => this.asked.quantityOf(about)),
    };
    if (replaced) {
      this.stopWaiting(replaced);
      this.asked.remove(replaced);
      // Both ask for so many units more, so they add up.
      if (replaced.more !== undefined && change.more !== undefined) change.more += replaced.more;
    }
    this.asked.add(change);
    return change;
  }

  /** Of some changes, the one about the same line. */
  private findAbout({ buyer, about }: CartWish, changes = this.unfinished): QueuedChange | undefined {
    const carts = untracked(() => this.cartService.cartsOf(buyer));
    const line = about.find?.(carts);
    return changes.find((other) => {
      if (other.buyer.key !== buyer.key) return false;
      const otherLine = other.about.find?.(carts);
      return line || otherLine ? line === otherLine : other.about.name === about.name;
    });
  }

  private get unfinished(): QueuedChange[] {
    return [...this.waiting.keys(), ...this.turns.keys()];
  }

  private wait(change: QueuedChange, pause: number): void {
    const timer = setTimeout(() => void this.enqueue(change), pause);
    this.waiting.set(change, timer);
  }

  private stopWaiting(change: QueuedChange): void {
    clearTimeout(this.waiting.get(change));
    this.waiting.delete(change);
  }

  /** Answers as soon as it is known how the change ended. Its turn lasts until the carts are read after it. */
  private enqueue(change: QueuedChange): Promise<Outcome> {
    this.stopWaiting(change);
    const sending = stayed(this.lastTurn).then(() => this.send(change));
    const turn = sending.then(async (outcome) => {
      if (!outcome.failure) await this.showAccepted(change, outcome);
      this.turns.delete(change);
      return !outcome.failure || this.tryAgain(change, outcome.failure) || !change.send;
    });
    this.turns.set(change, turn);
    this.lastTurn = turn;
    return sending;
  }

  /** Never fails. */
  private async send(change: QueuedChange): Promise<Outcome> {
    const { buyer, send } = change;
    const carts = await this.sender.cartsFor(change);
    if (!carts) {
      const failure: Failure = buyer.lacksCustomer
        ? { reason: CartFailure.ofAdd(), because: 'refused' }
        : unread();
      return { before: [], added: [], failure };
    }
    return send ? this.sender.send(change, send, carts) : { before: carts, after: carts, added: [] };
  }

  private async showAccepted(change: QueuedChange, outcome: Outcome): Promise<void> {
    const carts = await this.sender.cartsAfter(change.buyer, outcome);
    if (!carts) {
      // Until they are read, screens go on showing what the customer asked for.
      change.isAccepted = true;
      return this.readLater(change.buyer);
    }
    this.asked.remove(change);
    const { cutBy } = arrivalOf(outcome.added, outcome.before, carts);
    const notice = cutBy ? capTexts[cutBy] : hasLostLine(change, carts) && goneText;
    if (notice && !change.quiet) void this.toast.customToast('primaryToast', notice);
  }

  /** Reads the carts once the line is back. */
  private readLater(buyer: Buyer): void {
    const reading = { buyer, about: { name: 'carts' }, quiet: true };
    if (this.findAbout(reading)) return;
    const [pause, ...others] = retryPauses;
    this.wait({ ...reading, retryPauses: others }, pause);
  }

  /** True when the change has another try, or a newer one of the same line takes its place. Otherwise it has failed. */
  private tryAgain(change: QueuedChange, failure: Failure): boolean {
    const { retryPauses: [pause, ...others] = [] } = change;
    const isLost = failure.because === 'lost' || failure.because === 'unknown';
    const newer = this.findAbout(change);
    if (isLost && pause !== undefined && !newer) {
      this.wait(Object.assign(change, { retryPauses: others }), pause);
      return true;
    }
    if (isLost && pause !== undefined && newer && takesOver(newer, change)) {
      this.asked.remove(change);
      return true;
    }
    this.asked.remove(change);
    if (!change.quiet) this.tellFailure(failure);
    if (failure.because === 'unknown') this.readLater(change.buyer);
    return false;
  }

  private tellFailure({ reason, because }: Failure): void {
    if (!(reason instanceof CartFailure)) return void logFailure('Change of a cart')(reason);
    const text = because === 'unknown' ? failureText(reason.cause, reason.message) : reason.message;
    void this.toast.customToast('primaryToast', text);
  }
}

/** Whether a newer change of the same line stands for the one that was lost, too. So many units more are added to it. */
function takesOver(newer: QueuedChange, lost: QueuedChange): boolean {
  if (newer.quantity !== undefined) return true;
  if (newer.more === undefined || newer.contents !== undefined) return false;
  if (lost.more !== undefined) newer.more += lost.more;
  else if (lost.quantity !== undefined) {
    newer.quantity = lost.quantity + newer.more;
    newer.more = undefined;
  }
  return true;
}

/** The cart page changes lines only: one that was deleted on another phone isn't added anew. */
function hasLostLine({ about, quantity, seen }: QueuedChange, carts: Cart[]): boolean {
  return !!quantity && !!seen && !!about.find?.(seen.carts) && !about.find(carts);
}
