import { computed, signal, untracked } from '@angular/core';
import type { VisitService } from '../markets/visit.service';
import type { CartService } from './cart.service';
import type { ChangeSubject } from './change-subject';
import type { QueuedChange } from './queued-change';

/** The quantities that the customer has asked for and the carts don't have yet. */
export class AskedQuantities {
  /** The newest last: when it fails, the one before it shows again. */
  private readonly changes = signal<QueuedChange[]>([]);
  /** The changes of the buyer on the screen, each with its line where a cart has one. */
  private readonly changesHere = computed(() => {
    const { key } = this.visits.buyer();
    const carts = this.cartService.carts();
    return this.changes()
      .filter(({ buyer }) => buyer.key === key)
      .map((change) => ({ ...change, line: change.about.find?.(carts) }));
  });

  constructor(
    private readonly cartService: CartService,
    private readonly visits: VisitService,
  ) {}

  /** What the customer asked for last, else what the cart holds; 0 for none. Reads signals. */
  quantityOf(about: ChangeSubject): number {
    const line = about.find?.(this.cartService.carts());
    let quantity = line?.quantity ?? 0;
    for (const change of this.changesHere()) {
      const isSame = line ? change.line === line : !change.line && isNamed(change.about, about);
      if (isSame) quantity = change.target ?? change.quantity ?? quantity + (change.more ?? 0);
    }
    return quantity;
  }

  add(change: QueuedChange): void {
    if (change.quantity === undefined && change.more === undefined) return;
    this.changes.update((changes) => [...changes, change]);
  }

  /** Shows what a change's line is to hold, now that the carts tell what it held. */
  setTarget(change: QueuedChange, target: number): void {
    change.target = target;
    this.changes.update((changes) => [...changes]);
  }

  remove(change: QueuedChange): void {
    this.removeAll((other) => other === change);
  }

  /** Of the changes of the buyer on the screen. */
  keepOnly(underWay: QueuedChange[]): void {
    const { key } = untracked(this.visits.buyer);
    this.removeAll((change) => change.buyer.key === key && !underWay.includes(change));
  }

  private removeAll(isOver: (change: QueuedChange) => boolean): void {
    const changes = untracked(this.changes);
    const left = changes.filter((change) => !isOver(change));
    if (left.length < changes.length) this.changes.set(left);
  }
}

/** As long as no cart has a line of the product, its card shows the change of whichever model. */
function isNamed(about: ChangeSubject, shown: ChangeSubject): boolean {
  return about.name === shown.name || about.name.startsWith(`${shown.name}/`);
}
