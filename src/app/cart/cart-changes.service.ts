import { Injectable, untracked } from '@angular/core';
import { sleep } from '../device/sleep';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import { failureText, Hindrance } from '../shell/core/failure-text';
import { logFailure } from '../shell/core/log-failure';
import { ToastService } from '../shell/core/toast.service';
import { AskedQuantities } from './asked-quantities';
import { CartFailure } from './cart-failure';
import { CartService } from './cart.service';
import { ChangeSender, type Failure, type Outcome } from './change-sender';
import type { ChangeSubject } from './change-subject';
import { noticeOf } from './notice-of';
import { OrderedCartService } from './ordered-cart.service';
import type { CartWish, QueuedChange, Send } from './queued-change';

export type { CartWish, Send } from './queued-change';

/** In milliseconds after the last tap on a stepper. */
const tapPause = 600;
/** In milliseconds, between the tries of what gets no answer. */
const retryPauses = [1200, 2400, 3600, 3600];

/**
 * The one queue of all changes of carts. It outlives the screens: what a customer asked for is sent, and its failure
 * told, wherever he is by then.
 *
 * - At the tap: cards, pages and cart show at once what the customer asked for, by `quantityOf`.
 * - In turn: one change is sent at a time. After each the carts are read, and the next one starts from those.
 * - Accepted: where the carts hold more than the screen has shown, or less, the customer is told. Nothing is taken out
 *   again: it may be another phone's.
 * - Refused: a toast says why, and all screens show again what the carts hold.
 * - Without an answer: the carts are read. If they have the change, all is well. If not, a stepper's is sent again for
 *   some seconds, and any other counts as refused. An add that the customer then asks for again may be there by now.
 * - While an order is under way: nothing that its buyer asks for after its tap is sent, so that he gets what he has
 *   confirmed.
 * - Ordered elsewhere: the customer is told, and only what he has added since his last look begins a new cart.
 */
@Injectable({ providedIn: 'root' })
export class CartChangesService {
  private readonly asked = new AskedQuantities(this.cartService, this.visits);
  private readonly sender = new ChangeSender(this.cartService, this.orderedCart, this.asked);
  /** Changes that are not in the queue yet, each with the timer that will put it there. */
  private readonly waiting = new Map<QueuedChange, ReturnType<typeof setTimeout>>();
  /** The queue: a promise for each change, false when it has failed. They end one after the other. */
  private readonly turns = new Map<QueuedChange, Promise<boolean>>();
  private lastTurn: Promise<unknown> = Promise.resolve();
  /** Of each order under way, its buyer. */
  private readonly orders = new Set<Pick<Buyer, 'key'>>();

  constructor(
    private readonly cartService: CartService,
    private readonly orderedCart: OrderedCartService,
    private readonly visits: VisitService,
    private readonly toast: ToastService,
  ) {
    // What is no longer under way was accepted while the carts couldn't be read. Now they tell it.
    cartService.wasPushItems.subscribe(() => this.asked.keepOnly(this.unfinished));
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
  now(wish: CartWish, send: Send): Promise<boolean> {
    return this.sendAndTell({ ...wish, send });
  }

  /**
   * As `now`, for what adds `contents` to whatever the carts hold. When the first try got no answer and its goods are
   * there at the second one, they aren't added again.
   */
  once(wish: CartWish, contents: unknown, send: Send): Promise<boolean> {
    return this.sendAndTell({ ...wish, send, contents: JSON.stringify(contents) });
  }

  /** As `now`, for deletions and checks: a failure isn't told to the customer but thrown. */
  async quietly(wish: CartWish, send: Send): Promise<void> {
    const { failure } = await this.enqueue(this.begin({ ...wish, send }));
    if (failure) throw failure.reason;
  }

  /**
   * Sends all that waits, and ends once the carts are read after the last change, or that read has failed. False when a
   * change has failed: somebody waits, so there is one more try at most.
   */
  async settled(): Promise<boolean> {
    let allWell = true;
    while (this.unfinished.length > 0) {
      for (const change of this.waiting.keys()) {
        change.retryPauses = change.retryPauses?.slice(0, 1);
        void this.enqueue(change);
      }
      const results = await Promise.all(this.turns.values());
      if (results.includes(false)) allWell = false;
    }
    return allWell;
  }

  /**
   * From now on the buyer can't change his carts in this store: his order is under way. An add might go into whichever of
   * them. The answered function ends that, once it is known what became of the order.
   */
  holdDuringOrder({ key }: Buyer): () => void {
    const order = { key };
    this.orders.add(order);
    return () => void this.orders.delete(order);
  }

  /** Shows what the customer asked for, in place of what still waits about the same line. */
  private begin(wish: Omit<QueuedChange, 'seen'>): QueuedChange {
    const seen = untracked(() => ({
      carts: this.cartService.cartsOf(wish.buyer),
      quantity: this.asked.quantityOf(wish.about),
    }));
    const change = { ...wish, seen, isDuringOrder: this.isOrdering(wish.buyer) };
    const older = this.findAbout(change, [...this.waiting.keys()]);
    if (older && takeOver(change, older)) {
      this.stopWaiting(older);
      this.asked.remove(older);
    } else if (older) void this.enqueue(older);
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

  /** The oldest first: a failed change hands what it has seen to the one that was asked for next. */
  private get unfinished(): QueuedChange[] {
    return [...this.turns.keys(), ...this.waiting.keys()];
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
    const sending = this.lastTurn.then(() =>
      change.isDuringOrder && this.isOrdering(change.buyer) ? hindered : this.sender.send(change),
    );
    const turn = sending.then(async (outcome) => {
      if (!outcome.failure) await this.showAccepted(change, outcome);
      this.turns.delete(change);
      return !outcome.failure || this.tryAgain(change, outcome.failure);
    });
    this.turns.set(change, turn);
    this.lastTurn = turn;
    return sending;
  }

  private isOrdering({ key }: Buyer): boolean {
    return [...this.orders].some((order) => order.key === key);
  }

  private async showAccepted(change: QueuedChange, outcome: Outcome): Promise<void> {
    const carts = await this.sender.read(change.buyer);
    // Until they are read, screens go on showing what the customer asked for.
    if (!carts) return void this.readLater(change);
    this.asked.remove(change);
    const notice = noticeOf(change, outcome, carts);
    if (notice) void this.toast.customToast('primaryToast', notice);
  }

  /** Shows what the carts hold once the line is back. No change waits for it. */
  private async readLater({ buyer }: QueuedChange): Promise<void> {
    for (const pause of retryPauses) {
      await sleep(pause);
      if (await this.sender.read(buyer)) return;
    }
  }

  /** True when the change has another try, or a newer one of the same line takes its place. Otherwise it has failed. */
  private tryAgain(change: QueuedChange, failure: Failure): boolean {
    const { retryPauses: [pause, ...others] = [] } = change;
    const newer = this.findAbout(change);
    const mayHelp = !!change.retryPauses && failure.because !== 'refused';
    if (mayHelp && !newer && pause !== undefined) {
      this.wait(Object.assign(change, { retryPauses: others }), pause);
      return true;
    }
    this.asked.remove(change);
    if (mayHelp && newer && takeOver(newer, change)) return true;
    if (change.retryPauses) this.tell(failure);
    if (failure.because === 'unknown') void this.readLater(change);
    return false;
  }

  private async sendAndTell(wish: Omit<QueuedChange, 'seen'>): Promise<boolean> {
    const { failure } = await this.enqueue(this.begin(wish));
    if (failure) this.tell(failure);
    return !failure;
  }

  private tell({ reason, because }: Failure): void {
    if (!(reason instanceof CartFailure || reason instanceof Hindrance))
      return void logFailure('Change of a cart')(reason);
    const text = because === 'unknown' ? failureText(reason.cause, reason.message) : reason.message;
    void this.toast.customToast('primaryToast', text);
  }
}

const hindered: Outcome = {
  before: [],
  added: [],
  failure: {
    reason: new Hindrance('Aguarde a confirmação do pedido para alterar o carrinho.'),
    because: 'refused',
  },
};

/** True where a newer quantity of the same line replaces an older one, whose units may be in the carts by now. */
function takeOver(newer: QueuedChange, older: QueuedChange): boolean {
  if (newer.quantity === undefined || older.quantity === undefined) return false;
  newer.seen = older.seen;
  if (older.target !== undefined) newer.target = older.target + newer.quantity - older.quantity;
  return true;
}
