import { computed, Injectable, untracked } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import { capTexts } from '../products/quantity-rules';
import { failureText } from '../shell/core/failure-text';
import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { dropped, PersonalDataService, signOuts } from '../shell/core/personal-data.service';
import { ToastService } from '../shell/core/toast.service';
import { CartFailure } from './cart-failure';
import type { Cart, CartItem, CartProductEntry } from './cart.model';
import type { ChangeSubject } from './change-subject';
import { cutShort } from './cut-short';
import { CartService } from './cart.service';

/**
 * Makes one change, given the carts as the server holds them at that moment: it is they that say add or update.
 * `quantity` is what the line is to hold then.
 */
export type Send = (buyer: Buyer, carts: Cart[], quantity: number) => Promise<unknown>;

/** What the customer asked for with a tap. */
export interface CartWish {
  /** Who buys where, as the screen showed it at the tap. */
  buyer: Buyer;
  about: ChangeSubject;
  /** What the line is to hold, shown until the carts have it. 0 hides it. */
  quantity?: number;
  /** So much more than whatever the line holds: for a screen that can't know that yet, and for what is added. */
  more?: number;
}

interface Change extends CartWish {
  send: Send;
  /** Its screen has the words for a failure. */
  quiet?: boolean;
  /** Of an add: tells a second try from another wish. */
  contents?: string;
  /** What a second try still has to do when the first one has arrived. */
  complete?: Send;
  /** The server has it, and the carts are yet to be read. */
  accepted?: boolean;
  /** Its cart was gone, so it was sent once more. */
  isResent?: boolean;
  /** So often it is sent again before the customer hears of a failure. */
  tries?: number;
}

/** How a change ended, once its requests have. */
type Outcome =
  | {
      done: true;
      before: Cart[];
      /** Where the carts had to be read to know it. */
      after?: Cart[];
      added: CartProductEntry[];
    }
  | {
      done: false;
      reason: unknown;
      /** `lost`: there was no answer, and the carts don't have it. `unknown`: they couldn't be read either. */
      because: 'unsent' | 'refused' | 'lost' | 'unknown';
    };

/** In milliseconds after the last tap. */
const pause = 600;

/**
 * The one queue of all changes of carts. It outlives the screens, sends one change at a time, reads the carts
 * after each, and tells the customer of an add or update that failed.
 */
@Injectable({ providedIn: 'root' })
export class CartChangesService {
  /** What the carts don't show yet, the newest last: when it fails, the one before it shows again. */
  private readonly shown = this.personalData.keptSignal<Change[]>([]);
  /** Those of the buyer on the screen, each with the line that it is about. */
  private readonly shownHere = computed(() => {
    const { key } = this.visits.buyer();
    const carts = this.cartService.carts();
    return this.shown()
      .filter(({ buyer }) => buyer.key === key)
      .map((change) => ({ ...change, line: change.about.find?.(carts) }));
  });
  /** Changes that still wait for the last tap. */
  private readonly waiting = new Map<Change, ReturnType<typeof setTimeout>>();
  private readonly unfinished = new Set<Promise<boolean>>();
  private last: Promise<unknown> = Promise.resolve();
  /** A request got no answer: it may reach the server even after the read that didn't find it. */
  private doubt?: { change: Change; before: Cart[]; added: CartProductEntry[] };

  constructor(
    private readonly cartService: CartService,
    private readonly visits: VisitService,
    private readonly toast: ToastService,
    private readonly personalData: PersonalDataService,
  ) {
    cartService.wasPushItems.subscribe(() =>
      this.forget(({ accepted, buyer }) => !!accepted && buyer.key === visits.buyer().key),
    );
    personalData.forgotten$.subscribe(() => {
      for (const change of this.waiting.keys()) this.cancel(change);
      this.unfinished.clear();
      this.doubt = undefined;
      this.last = Promise.resolve();
    });
  }

  /** What the customer asked for last, else what the cart holds; 0 for none. Reads signals. */
  quantityOf(about: ChangeSubject): number {
    const line = about.find?.(this.cartService.carts());
    return this.shownHere()
      .filter((change) => (line ? change.line === line : !change.line && isNamed(change.about, about)))
      .reduce((held, { quantity, more = 0 }) => quantity ?? held + more, line?.quantity ?? 0);
  }

  /** For steppers: shows the quantity at once, and sends when the taps have stopped. */
  later(wish: CartWish, send: Send): void {
    this.postpone(this.begin({ ...wish, send }));
  }

  /** Takes back what a failed change has left in the carts. It is tried for a while, and before any checkout. */
  amend(wish: CartWish, send: Send): void {
    // What the customer has asked for since sets everything anew.
    if (!this.waitingAbout(wish)) this.postpone({ ...wish, send, tries: 5 });
  }

  /** Sends after what was asked before, and in place of a `later` about the same. True when the server has it. */
  now(wish: CartWish, send: Send): Promise<boolean> {
    return this.enqueue(this.begin({ ...wish, send }));
  }

  /**
   * The same for what adds `contents` to whatever the carts hold: tried again, it isn't added twice. What the
   * customer has chosen otherwise since, `complete` gives to the goods that are there.
   */
  once(wish: CartWish, contents: unknown, send: Send, complete?: Send): Promise<boolean> {
    return this.enqueue(this.begin({ ...wish, send, contents: JSON.stringify(contents), complete }));
  }

  /** The same for deletions and checks. It fails with the reason, and tells nobody. */
  async quietly(wish: CartWish, send: Send): Promise<void> {
    await this.enqueue(this.begin({ ...wish, send, quiet: true }));
  }

  /** Sends what waits, and comes true once the carts are read after it. False when any of it failed. */
  async settled(): Promise<boolean> {
    let allWell = true;
    while (this.waiting.size + this.unfinished.size > 0) {
      for (const change of this.waiting.keys()) void this.enqueue(change);
      if ((await Promise.all(this.unfinished)).includes(false)) allWell = false;
    }
    return allWell;
  }

  private begin(change: Change): Change {
    const replaced = this.waitingAbout(change);
    if (replaced) this.cancel(replaced);
    // Both count from what the line holds.
    if (replaced?.more !== undefined && change.more !== undefined) change.more += replaced.more;
    if (change.quantity !== undefined || change.more !== undefined)
      this.shown.update((shown) => [...shown, change]);
    return change;
  }

  private waitingAbout({ buyer, about }: CartWish): Change | undefined {
    const carts = untracked(() => this.cartService.cartsOf(buyer));
    const line = about.find?.(carts);
    return [...this.waiting.keys()].find((other) => {
      if (other.buyer.key !== buyer.key) return false;
      const otherLine = other.about.find?.(carts);
      return line || otherLine ? line === otherLine : other.about.name === about.name;
    });
  }

  private postpone(change: Change, wait = pause): void {
    const timer = setTimeout(() => void this.enqueue(change), wait);
    this.waiting.set(change, timer);
  }

  private cancel(change: Change): void {
    clearTimeout(this.waiting.get(change));
    this.waiting.delete(change);
    this.forget((other) => other === change);
  }

  /** Each change has its turn until the carts are read after it. Whoever asked for it hears of it before that. */
  private enqueue(change: Change): Promise<boolean> {
    clearTimeout(this.waiting.get(change));
    this.waiting.delete(change);
    const before = signOuts();
    const isOver = () => signOuts() !== before;
    const sending = this.last.then(() => (isOver() ? dropped() : this.carryOut(change)));
    const turn = sending.then(async (outcome) => {
      await this.follow(change, outcome);
      this.unfinished.delete(turn);
      if (!outcome.done) this.tryAgain(change);
      return outcome.done;
    });
    this.unfinished.add(turn);
    this.last = turn;
    return sending.then((outcome) => {
      if (!outcome.done && change.quiet) throw outcome.reason;
      return outcome.done;
    });
  }

  /** Never fails. */
  private async carryOut(change: Change): Promise<Outcome> {
    const { buyer, about } = change;
    const { doubt } = this;
    const reading = doubt ? this.cartService.cartLoad(buyer) : this.cartService.knownCarts(buyer);
    const before = await reading.catch(logFailure('Carts'));
    if (!before) {
      const reason = buyer.lacksCustomer ? CartFailure.ofAdd() : CartFailure.ofUpdate();
      return { done: false, reason, because: 'unsent' };
    }
    const held = about.find?.(before)?.quantity ?? 0;
    this.countFrom(held, change);

    this.doubt = undefined;
    const isThere =
      !!doubt && repeats(change, doubt.change) && hasArrived(change, doubt.before, before, doubt.added);
    if (isThere && !change.complete) return { done: true, ...doubt, after: before };

    this.cartService.takeAdded();
    try {
      await (isThere ? change.complete! : change.send)(buyer, before, change.quantity ?? held);
      return { done: true, before, added: this.cartService.takeAdded() };
    } catch (reason) {
      const added = this.cartService.takeAdded();
      const { unanswered, status } = failureOf(reason instanceof CartFailure ? reason.cause : reason);
      if (status === 404 && !change.isResent) return this.sendToNewCarts(change, reason);
      if (!unanswered && status < 500) return { done: false, reason, because: 'refused' };
      // No answer is no refusal, nor is that of a gateway or of a server that broke down: what is held now tells.
      const after = await this.read(buyer);
      if (after && hasArrived(change, before, after, added)) return { done: true, before, after, added };
      this.doubt = { change, before, added };
      return { done: false, reason, because: after ? 'lost' : 'unknown' };
    }
  }

  /** The cart was ordered or emptied elsewhere: those that are open now say what has to be sent. */
  private async sendToNewCarts(change: Change, reason: unknown): Promise<Outcome> {
    if (!(await this.read(change.buyer))) return { done: false, reason, because: 'unknown' };
    change.isResent = true;
    return this.carryOut(change);
  }

  /** Has the screens show what became of a change. */
  private async follow(change: Change, outcome: Outcome): Promise<void> {
    const { buyer, quiet, tries } = change;
    if (!outcome.done) {
      if (!quiet && !tries) this.explain(outcome.reason, outcome.because !== 'unknown');
      this.forget((other) => other === change);
      if (outcome.because === 'refused') await this.read(buyer);
      return;
    }
    // It stays shown until the carts have it.
    change.accepted = true;
    const after = outcome.after ?? (await this.read(buyer));
    if (!after) return;
    this.forget((other) => other === change);
    const cut = quiet ? undefined : cutShort(outcome.added, outcome.before, after);
    if (cut) void this.toast.customToast('primaryToast', capTexts[cut]);
  }

  private tryAgain(change: Change): void {
    const { tries } = change;
    if (!tries || this.waitingAbout(change)) return;
    this.postpone({ ...change, tries: tries - 1 }, pause * 2 ** (6 - tries));
  }

  private read(buyer: Buyer): Promise<Cart[] | void> {
    return this.cartService.cartLoad(buyer).catch(logFailure('Carts'));
  }

  /** From a change's turn on it is known what its line holds, and so what it is to hold. */
  private countFrom(held: number, change: Change): void {
    if (change.more === undefined) return;
    change.quantity = held + change.more;
    change.more = undefined;
    this.shown.update((shown) => [...shown]);
  }

  private explain(reason: unknown, hasLooked: boolean): void {
    if (!(reason instanceof CartFailure)) return void logFailure('Change of a cart')(reason);
    const text = hasLooked ? reason.message : failureText(reason.cause, reason.message);
    void this.toast.customToast('primaryToast', text);
  }

  private forget(isOver: (change: Change) => boolean): void {
    const shown = untracked(this.shown);
    const left = shown.filter((change) => !isOver(change));
    if (left.length < shown.length) this.shown.set(left);
  }
}

/** A card stands for whichever model of its product. */
function isNamed(about: ChangeSubject, shown: ChangeSubject): boolean {
  return about.name === shown.name || about.name.startsWith(`${shown.name}/`);
}

function repeats({ buyer, about, contents }: Change, former: Change): boolean {
  return (
    contents !== undefined &&
    contents === former.contents &&
    buyer.key === former.buyer.key &&
    about.name === former.about.name
  );
}

/** Only the lines that it is about tell: others may have been changed meanwhile. */
function hasArrived(change: Change, before: Cart[], after: Cart[], added: CartProductEntry[]): boolean {
  const { about, quantity, contents } = change;
  const ids = new Set(added.map(({ id }) => String(id)));
  if (quantity !== undefined && contents === undefined) {
    // One that holds another quantity than the wanted one was changed by somebody else, or only halfway.
    if ((about.find?.(after)?.quantity ?? 0) !== quantity) return false;
    // What a distribution centre adds beside it has lines of its own.
    if (ids.size === 0) return true;
  }
  const linesOf = (carts: Cart[]): CartItem[] => {
    const lines = carts.flatMap(({ items }) => items);
    if (ids.size > 0) return lines.filter(({ product }) => ids.has(String(product.id)));
    const line = about.find?.(carts);
    return line ? [line] : about.find ? [] : lines;
  };
  const contentsOf = (carts: Cart[]) =>
    linesOf(carts)
      .map((line) => [line.id, line.quantity, line.price])
      .join(';');
  return contentsOf(after) !== contentsOf(before);
}
