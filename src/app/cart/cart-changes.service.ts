import { Injectable, untracked } from '@angular/core';
import { VisitService } from '../markets/visit.service';
import { capTexts } from '../products/quantity-rules';
import { failureText } from '../shell/core/failure-text';
import { logFailure } from '../shell/core/log-failure';
import { PersonalDataService, stayed } from '../shell/core/personal-data.service';
import { ToastService } from '../shell/core/toast.service';
import { AskedQuantities } from './asked-quantities';
import { CartFailure } from './cart-failure';
import { CartService } from './cart.service';
import { type Accepted, ChangeSender, type Failed, type Outcome } from './change-sender';
import type { ChangeSubject } from './change-subject';
import { cutShort } from './cut-short';
import type { CartWish, QueuedChange, Send } from './queued-change';

export type { CartWish, Send } from './queued-change';

/** In milliseconds after the last tap on a stepper. */
const tapPause = 600;
/** In milliseconds, between the tries of `amend`. */
const amendPauses = [1200, 2400, 4800, 9600, 19_200];

/**
 * The one queue of all changes of carts. It outlives the screens: what a customer asked for is sent, and its failure
 * told, wherever he is by then.
 *
 * - At the tap: cards, pages and cart show at once what the customer asked for, by `quantityOf`.
 * - In turn: one change is sent at a time. After each the carts are read, and the next one starts from those.
 * - Refused: a toast says why, and all screens show again what the carts hold.
 * - Without an answer: the carts are read. If they have the change, all is well; if not, it counts as refused.
 * - Late: an unanswered request may still arrive. So before an add is tried again, the carts are searched for it.
 */
@Injectable({ providedIn: 'root' })
export class CartChangesService {
  private readonly asked = new AskedQuantities(this.cartService, this.visits, this.personalData);
  private readonly sender = new ChangeSender(this.cartService, this.personalData);
  /** Changes that are not in the queue yet, each with the timer that will put it there. */
  private readonly waiting = new Map<QueuedChange, ReturnType<typeof setTimeout>>();
  /** The queue: one promise for each change, true when the server has it. They end one after the other. */
  private readonly turns = new Set<Promise<boolean>>();
  private lastTurn: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly cartService: CartService,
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

  /** For steppers: sends once the taps have stopped. */
  later(wish: CartWish, send: Send): void {
    this.wait(this.begin({ ...wish, send }), tapPause);
  }

  /** Sends a change once all earlier ones are through. True when the server has it. */
  async now(wish: CartWish, send: Send): Promise<boolean> {
    const { done } = await this.enqueue(this.begin({ ...wish, send }));
    return done;
  }

  /**
   * As `now`, for what adds `contents` to whatever the carts hold. When the first try got no answer and its goods are
   * there at the second one, they aren't added again. `complete` then changes them where the second try asks for
   * something else, such as another way of delivery.
   */
  async once(wish: CartWish, contents: unknown, send: Send, complete?: Send): Promise<boolean> {
    const change = { ...wish, send, contents: JSON.stringify(contents), complete };
    const { done } = await this.enqueue(this.begin(change));
    return done;
  }

  /** As `now`, for deletions and checks: a failure isn't told to the customer but thrown. */
  async quietly(wish: CartWish, send: Send): Promise<void> {
    const outcome = await this.enqueue(this.begin({ ...wish, send, quiet: true }));
    if (!outcome.done) throw outcome.reason;
  }

  /**
   * Puts right what a failed change has left in the carts. It is tried several times, and at once when somebody
   * waits for `settled`, as every checkout does.
   */
  amend(wish: CartWish, send: Send): void {
    // A newer change of the same line already waits, and sets its quantity anew.
    if (this.waitingAbout(wish)) return;
    this.wait({ ...wish, send, retryPauses: amendPauses }, tapPause);
  }

  /** Sends all that waits, and answers once the carts are read after the last change. False when any has failed. */
  async settled(): Promise<boolean> {
    let allWell = true;
    while (this.waiting.size + this.turns.size > 0) {
      for (const change of this.waiting.keys()) void this.enqueue(change);
      const results = await Promise.all(this.turns);
      if (results.includes(false)) allWell = false;
    }
    return allWell;
  }

  /** Shows what the customer asked for, in place of what still waits about the same line. */
  private begin(change: QueuedChange): QueuedChange {
    const replaced = this.waitingAbout(change);
    if (replaced) {
      this.stopWaiting(replaced);
      this.asked.remove(replaced);
      // Both ask for so many units more, so they add up.
      if (replaced.more !== undefined && change.more !== undefined) change.more += replaced.more;
    }
    this.asked.add(change);
    return change;
  }

  private waitingAbout({ buyer, about }: CartWish): QueuedChange | undefined {
    const carts = untracked(() => this.cartService.cartsOf(buyer));
    const line = about.find?.(carts);
    return [...this.waiting.keys()].find((other) => {
      if (other.buyer.key !== buyer.key) return false;
      const otherLine = other.about.find?.(carts);
      return line || otherLine ? line === otherLine : other.about.name === about.name;
    });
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
      if (outcome.done) await this.showAccepted(change, outcome);
      else await this.showFailed(change, outcome);
      this.turns.delete(turn);
      if (!outcome.done) this.tryAgain(change);
      return outcome.done;
    });
    this.turns.add(turn);
    this.lastTurn = turn;
    return sending;
  }

  /** Never fails. */
  private async send(change: QueuedChange): Promise<Outcome> {
    const { buyer } = change;
    const carts = await this.sender.cartsFor(buyer);
    if (!carts) {
      const reason = buyer.lacksCustomer ? CartFailure.ofAdd() : CartFailure.ofUpdate();
      return { done: false, reason, because: 'unsent' };
    }
    this.asked.countFrom(carts, change);
    return this.sender.send(change, carts);
  }

  /** Until the carts are read, screens go on showing what the customer asked for. */
  private async showAccepted(change: QueuedChange, { before, after, added }: Accepted): Promise<void> {
    change.isAccepted = true;
    const carts = after ?? (await this.sender.read(change.buyer));
    if (!carts) return;
    this.asked.remove(change);
    const cut = cutShort(added, before, carts);
    if (cut && !change.quiet) void this.toast.customToast('primaryToast', capTexts[cut]);
  }

  private async showFailed(change: QueuedChange, failed: Failed): Promise<void> {
    if (!change.quiet && !change.retryPauses?.length) this.tellFailure(failed);
    this.asked.remove(change);
    if (failed.because === 'refused') await this.sender.read(change.buyer);
  }

  private tellFailure({ reason, because }: Failed): void {
    if (!(reason instanceof CartFailure)) return void logFailure('Change of a cart')(reason);
    const text = because === 'unknown' ? failureText(reason.cause, reason.message) : reason.message;
    void this.toast.customToast('primaryToast', text);
  }

  private tryAgain(change: QueuedChange): void {
    const [pause, ...retryPauses] = change.retryPauses ?? [];
    if (pause === undefined || this.waitingAbout(change)) return;
    this.wait({ ...change, retryPauses }, pause);
  }
}
