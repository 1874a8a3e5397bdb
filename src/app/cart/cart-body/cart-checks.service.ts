import { computed, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Buyer } from '../../markets/buyer';
import { VisitService } from '../../markets/visit.service';
import { logFailure } from '../../shell/core/log-failure';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { SharedWork } from '../../shell/core/shared-work';
import { CartChangesService } from '../cart-changes.service';
import type { Cart, CartCheck } from '../cart.model';
import { CartService } from '../cart.service';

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
    private readonly visits: VisitService,
    personalData: PersonalDataService,
  ) {
    // The page may outlive a sign-out.
    personalData.forgotten$.pipe(takeUntilDestroyed()).subscribe(() => this.changes.set({}));
  }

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
    let updated = false;
    const failed = logFailure('Check of the cart');
    const send = async (_buyer: Buyer, carts: Cart[]) => {
      if (!carts.some(({ id }) => id === cartId)) return;
      const check = await this.cartService.validateCart(cartId).catch(failed);
      if (!check?.updated) return;
      updated = true;
      this.keep(cartId, check);
    };
    const wish = { buyer: this.visits.buyer(), about: { name: `check ${cartId}` } };
    await this.cartChanges.quietly(wish, send).catch(failed);
    return updated;
  }

  private keep(cartId: number, check: CartCheck): void {
    this.changes.update((changes) => ({ ...changes, [cartId]: check }));
  }
}
