import { computed, Injectable, signal } from '@angular/core';
import type { Buyer } from '../../markets/buyer';
import { VisitService } from '../../markets/visit.service';
import { logFailure } from '../../shell/core/log-failure';
import { SharedWork } from '../../shell/core/shared-work';
import { patience, waitedFor } from '../../shell/core/waited-for';
import { CartChangesService } from '../cart-changes.service';
import type { Cart, CartCheck } from '../cart.model';
import { CartService } from '../cart.service';
import { OrderedCartService } from '../ordered-cart.service';
import { changesOf } from './changes-of';

/** Has the server check prices and stock of one cart page's carts, and remembers what that changed. */
@Injectable()
export class CartChecksService {
  private readonly changes = signal<Partial<Record<number, CartCheck>>>({});
  /** Ids of the carts from which a check has removed every line. */
  readonly emptied = computed(() =>
    Object.values(this.changes()).flatMap((check) => (check?.cart.items.length === 0 ? [check.cart.id] : [])),
  );
  private readonly running = new SharedWork<number, boolean>();

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly orderedCart: OrderedCartService,
    private readonly visits: VisitService,
  ) {}

  /** The last check that changed this cart. Reads a signal. */
  cartChanged(cartId: number): CartCheck | undefined {
    return this.changes()[cartId];
  }

  /** Whether the check changed the cart; false when it failed. Who asks during a check shares its answer. */
  check(cartId: number): Promise<boolean> {
    return this.running.run(cartId, () => this.ask(cartId));
  }

  get isChecking(): boolean {
    return this.running.isRunning;
  }

  /** The customer has seen which products are gone. */
  forgetRemoved(cartId: number): void {
    const check = this.cartChanged(cartId);
    if (check) this.keep(cartId, { ...check, removed_items: [] });
  }

  private async ask(cartId: number): Promise<boolean> {
    const buyer = this.visits.buyer();
    const failed = logFailure('Check of the cart');
    let before: Cart | undefined;
    let check: CartCheck | undefined;
    const send = async (carts: Cart[]) => {
      before = carts.find(({ id }) => id === cartId);
      if (!before) return;
      const checking = this.cartService.validateCart(cartId);
      // The order checks the stock itself, so nobody is kept from it for longer. The server may act all the same.
      check = await this.cartService.changing(waitedFor(checking, patience)).catch(failed);
      if (!check) void this.showLate(checking, buyer);
    };
    await this.cartChanges.quietly({ buyer, about: { name: `check ${cartId}` } }, send).catch(failed);
    if (!before) return false;
    // Where the connection has repeated the request, only the first answer told what has changed.
    if (!check?.updated) check = changesOf(before, check?.cart ?? (await this.cartNow(buyer, before)));
    if (check?.updated) this.keep(cartId, check);
    return !!check?.updated;
  }

  /** For an answer that comes when nobody waits for it any more. */
  private async showLate(checking: Promise<CartCheck>, buyer: Buyer): Promise<void> {
    const check = await checking.catch(() => undefined);
    if (check?.updated) this.keep(check.cart.id, check);
    await this.cartService.knownCarts(buyer).catch(logFailure('Carts'));
  }

  /** A check may have removed the last lines, and the cart with them. */
  private async cartNow(buyer: Buyer, before: Cart): Promise<Cart | undefined> {
    const carts = await this.cartService.knownCarts(buyer).catch(logFailure('Carts'));
    const cart = carts?.find(({ id }) => id === before.id);
    if (cart || !carts) return cart;
    const isOrdered = await this.orderedCart.tellIfOrdered(before.id).catch(logFailure('Former cart'));
    return isOrdered === false ? { ...before, items: [], total_items_count: 0 } : undefined;
  }

  private keep(cartId: number, check: CartCheck): void {
    this.changes.update((changes) => ({ ...changes, [cartId]: check }));
  }
}
