import { Injectable, untracked } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import { BuyerService } from '../markets/buyer.service';
import { capTexts } from '../products/quantity-rules';
import { failureText } from '../shell/core/failure-text';
import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { PersonalDataService, signOuts } from '../shell/core/personal-data.service';
import { ToastService } from '../shell/core/toast.service';
import { CartFailure } from './cart-failure';
import type { Cart, CartItem, CartProductEntry } from './cart.model';
import { cutShort } from './cut-short';
import { CartService } from './cart.service';

/** Makes one change, given the carts as the server holds them at that moment: it is they that say add or update. */
export type Send = (buyer: Buyer, carts: Cart[]) => Promise<unknown>;

/** What a change is about: a product's id, or whatever tells a line or a whole cart from the others. */
type ChangeKey = number | string;

interface Change {
  /** The key, among those of one buyer. */
  place: string;
  buyer: Promise<Buyer>;
  send: Send;
  /** To show until the carts have it. */
  quantity?: number;
  /** Its screen has the words for a failure. */
  quiet?: boolean;
  /** Of an add: tells a second try from another wish. */
  contents?: string;
  /** What a second try still has to do when the first one has arrived. */
  complete?: Send;
  accepted?: boolean;
  /** So often it is sent again before the customer hears of a failure. */
  tries?: number;
}

/** In milliseconds after the last tap. */
const pause = 600;

/**
 * The one queue of all changes of carts. It outlives the screens, sends one change at a time, reads the carts
 * after each, and tells the customer of an add or update that failed.
 */
@Injectable({ providedIn: 'root' })
export class CartChangesService {
  /** The newest last: when it fails, the one before it shows again. */
  private readonly shown = this.personalData.keptSignal<Change[]>([]);
  private readonly waiting = new Map<string, { change: Change; timer: ReturnType<typeof setTimeout> }>();
  private readonly unfinished = new Set<Promise<boolean>>();
  private last: Promise<unknown> = Promise.resolve();
  /** A request got no answer: it may reach the server even after the read that didn't find it. */
  private doubt?: { change: Change; before: Cart[]; added: CartProductEntry[] };

  constructor(
    private readonly cartService: CartService,
    private readonly buyerService: BuyerService,
    private readonly toast: ToastService,
    private readonly personalData: PersonalDataService,
  ) {
    cartService.wasPushItems.subscribe(() => this.forget(({ accepted }) => !!accepted));
    personalData.forgotten$.subscribe(() => {
      for (const place of this.waiting.keys()) this.cancel(place);
      this.unfinished.clear();
      this.doubt = undefined;
      this.last = Promise.resolve();
    });
  }

  /** For steppers: shows the quantity at once, and sends when the taps have stopped. */
  later(key: ChangeKey, quantity: number, send: Send): void {
    this.postpone(this.begin(key, send, quantity));
  }

  /** Takes back what a failed change has left in the carts. It is tried for a while, and before any checkout. */
  amend(buyer: Buyer, key: ChangeKey, send: Send): void {
    const place = `${buyer.key}/${key}`;
    // What the customer has asked for since sets everything anew.
    if (this.waiting.has(place)) return;
    this.postpone({ place, buyer: Promise.resolve(buyer), send, tries: 5 });
  }

  /**
   * Sends after what was asked before, and in place of the key's `later`. True when the server has the change.
   * `quantity` is shown meanwhile.
   */
  now(key: ChangeKey, send: Send, quantity?: number): Promise<boolean> {
    return this.enqueue(this.begin(key, send, quantity));
  }

  /**
   * The same for what adds `contents` to whatever the carts hold: tried again, it isn't added twice. What the
   * customer has chosen otherwise since, `complete` gives to the goods that are there.
   */
  once(key: ChangeKey, contents: unknown, send: Send, complete?: Send): Promise<boolean> {
    const adding = { contents: JSON.stringify(contents), complete };
    return this.enqueue(Object.assign(this.begin(key, send), adding));
  }

  /** The same for deletions (`quantity` 0 hides the line) and checks. It fails with the reason, and tells nobody. */
  async quietly(key: ChangeKey, send: Send, quantity?: number): Promise<void> {
    await this.enqueue(Object.assign(this.begin(key, send, quantity), { quiet: true }));
  }

  /** The same for the carts of a store that the customer has yet to enter. */
  async quietlyFor(buyer: Buyer, key: ChangeKey, send: Send): Promise<void> {
    await this.enqueue({ place: `${buyer.key}/${key}`, buyer: Promise.resolve(buyer), send, quiet: true });
  }

  /** The quantity that the customer asked for and the carts don't show yet. Reads a signal. */
  wanted(key: ChangeKey): number | undefined {
    const place = this.placeOf(key);
    return this.shown().findLast((change) => change.place === place)?.quantity;
  }

  /** Sends what waits, and comes true once the carts are read after it. False when any of it failed. */
  async settled(): Promise<boolean> {
    let allWell = true;
    while (this.waiting.size + this.unfinished.size > 0) {
      for (const { change } of this.waiting.values()) void this.enqueue(change);
      if ((await Promise.all(this.unfinished)).includes(false)) allWell = false;
    }
    return allWell;
  }

  private begin(key: ChangeKey, send: Send, quantity?: number): Change {
    const change = {
      place: untracked(() => this.placeOf(key)),
      buyer: this.buyerService.current(),
      send,
      quantity,
    };
    this.cancel(change.place);
    if (quantity !== undefined) this.shown.update((shown) => [...shown, change]);
    return change;
  }

  private postpone(change: Change, wait = pause): void {
    this.waiting.set(change.place, { change, timer: setTimeout(() => void this.enqueue(change), wait) });
  }

  private cancel(place: string): void {
    const pending = this.waiting.get(place);
    if (!pending) return;
    clearTimeout(pending.timer);
    this.waiting.delete(place);
    this.forget((change) => change === pending.change);
  }

  private enqueue(change: Change): Promise<boolean> {
    clearTimeout(this.waiting.get(change.place)?.timer);
    this.waiting.delete(change.place);
    const before = signOuts();
    return new Promise((tell, fail) => {
      const turn = this.last.then(async () => {
        const done = signOuts() === before && (await this.take(change, tell, fail));
        this.unfinished.delete(turn);
        if (!done && change.tries && signOuts() === before && !this.waiting.has(change.place))
          this.postpone({ ...change, tries: change.tries - 1 }, pause * 2 ** (6 - change.tries));
        return done;
      });
      this.unfinished.add(turn);
      this.last = turn;
    });
  }

  /** Never fails. What is known is told before the carts are read again, which may take long. */
  private async take(
    change: Change,
    tell: (done: boolean) => void,
    fail: (reason: unknown) => void,
  ): Promise<boolean> {
    const buyer = await change.buyer;
    const read = () => this.cartService.cartLoad(buyer).catch(logFailure('Carts'));
    const end = (done: boolean, reason?: unknown, hasLooked = true) => {
      if (!done && !change.quiet && !change.tries) this.explain(reason, hasLooked);
      this.forget((other) => other === change);
      if (!done && change.quiet) fail(reason);
      else tell(done);
      return done;
    };

    const tellCut = (added: CartProductEntry[], before: Cart[], after: Cart[]) => {
      const cut = change.quiet ? undefined : cutShort(added, before, after);
      if (cut) void this.toast.customToast('primaryToast', capTexts[cut]);
    };

    const { doubt } = this;
    const before = await (doubt ? read() : this.cartService.knownCarts(buyer).catch(logFailure('Carts')));
    if (!before) return end(false, buyer.lacksCustomer ? CartFailure.ofAdd() : CartFailure.ofUpdate());
    this.doubt = undefined;
    const isThere = doubt && repeats(change, doubt.change) && hasArrived(change, doubt.before, before);
    if (isThere) tellCut(doubt.added, doubt.before, before);
    if (isThere && !change.complete) return end(true);
    this.cartService.takeAdded();
    try {
      await (isThere ? change.complete! : change.send)(buyer, before);
    } catch (reason) {
      const added = this.cartService.takeAdded();
      const { unanswered, status } = failureOf(reason instanceof CartFailure ? reason.cause : reason);
      if (!unanswered && status < 500) {
        end(false, reason);
        await read();
        return false;
      }
      // No answer is no refusal, nor is that of a gateway or of a server that broke down: what is held now tells.
      const after = await read();
      const arrived = !!after && hasArrived(change, before, after);
      if (arrived) tellCut(added, before, after);
      else this.doubt = { change, before, added };
      return end(arrived, reason, !!after);
    }
    change.accepted = true;
    tell(true);
    const added = this.cartService.takeAdded();
    const after = await read();
    if (!after) return true;
    tellCut(added, before, after);
    return end(true);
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

  private placeOf(key: ChangeKey): string {
    return `${this.buyerService.buyer().key}/${key}`;
  }
}

/** For the changes that are made to a line in the cart itself. */
export function lineKey({ id }: Pick<CartItem, 'id'>): string {
  return `line ${id}`;
}

function repeats({ place, contents }: Change, former: Change): boolean {
  return contents !== undefined && contents === former.contents && place === former.place;
}

/** A line that moved to another quantity than the wanted one was changed by somebody else, or only halfway. */
function hasArrived({ quantity }: Change, before: Cart[], after: Cart[]): boolean {
  const contentsOf = (carts: Cart[]) =>
    carts
      .flatMap(({ items }) => items)
      .map((line) =>
        quantity === undefined ? [line.id, line.quantity, line.price] : [line.id, line.quantity === quantity],
      )
      .join(';');
  return contentsOf(after) !== contentsOf(before);
}
