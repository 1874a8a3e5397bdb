import { computed } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import type { VisitService } from '../markets/visit.service';
import type { PersonalDataService } from '../shell/core/personal-data.service';
import { cartsAfter } from './cart-totals';
import type { Cart, CartTotals } from './cart.model';
import { withKnownLines } from './with-known-lines';

/** In milliseconds. After that the customer may have changed his carts on another phone. */
const trustedFor = 60_000;

const none: Cart[] = [];

/**
 * The carts that screens show: each buyer's last read, with what the answers to changes have told since. Only
 * `CartService` writes them.
 */
export class ShownCarts {
  /** By `Buyer.key`. */
  private readonly loaded = this.personalData.keptSignal<Partial<Record<string, Cart[]>>>({});
  /** Each buyer's newest read, by the same key. It goes when it fails, and all go when a cart changes. */
  private readonly reads = new Map<string, { carts: Promise<Cart[]>; at: number }>();
  /** The keys of those carts in `loaded` that no change has followed. */
  private readonly unchanged = new Set<string>();

  /** The buyer's carts in the current store, as they were read last. Empty until then, whatever the server holds. */
  readonly carts = computed(() => this.cartsOf(this.visits.buyer()));

  private readonly freshness = this.personalData.keptSignal<'fresh' | 'behind' | 'unread'>('fresh');
  /** `carts` are 'behind' from a change until the read after it, and 'unread' where the last read failed. */
  readonly state = this.freshness.asReadonly();

  private readonly getCart = this.personalData.kept<Cart[] | null>(null);
  /** `carts` after each read; null for none. */
  readonly readOrNull$ = this.getCart.asObservable();
  private readonly pushItems = this.personalData.kept(none);
  readonly read$ = this.pushItems.asObservable();

  constructor(
    private readonly personalData: PersonalDataService,
    private readonly visits: VisitService,
  ) {
    personalData.forgotten$.subscribe(() => {
      this.reads.clear();
      this.unchanged.clear();
    });
  }

  /** The carts of any buyer, as they were read last. Reads a signal. */
  cartsOf({ key }: Pick<Buyer, 'key'>): Cart[] {
    return this.loaded()[key] ?? none;
  }

  /**
   * Shows what a read answers. When a newer read was sent or a cart changed meanwhile, the answer is out of date:
   * then `newer` answers in its place.
   */
  follow(key: string, request: Promise<Cart[]>, newer: () => Promise<Cart[]>): Promise<Cart[]> {
    const isNewest = () => this.reads.get(key)?.carts === read;
    const read: Promise<Cart[]> = request.then(
      (carts) => (isNewest() ? this.publish(key, carts) : newer()),
      (reason: unknown) => {
        const isReplaced = this.reads.has(key) && !isNewest();
        if (isReplaced) return newer();
        this.reads.delete(key);
        // A salesperson may serve another customer by now.
        if (key === this.visits.buyer().key) this.freshness.set('unread');
        throw reason;
      },
    );
    this.reads.set(key, { carts: read, at: Date.now() });
    return read;
  }

  /** The buyer's newest read, where neither a change nor much time has passed since. */
  trustedRead(key: string): Promise<Cart[]> | undefined {
    const read = this.reads.get(key);
    if (!read) return undefined;
    const age = Date.now() - read.at;
    // Below 0 the clock was set back, and nobody knows how old the read is.
    return age >= 0 && age < trustedFor ? read.carts : undefined;
  }

  /** The buyer's carts as they were read last, however long ago, where no change has followed. */
  unchangedCarts(key: string): Cart[] | undefined {
    return this.unchanged.has(key) ? this.loaded()[key] : undefined;
  }

  /** A cart may have changed, so nothing that was read before can be trusted. */
  fallBehind(): void {
    this.reads.clear();
    this.freshness.set('behind');
    this.unchanged.clear();
  }

  showTotals(totals: CartTotals): void {
    this.show((carts) => cartsAfter(carts, totals));
  }

  /** For the cart in a change's answer. It may come without a usable line, but only a read empties a cart here. */
  showCart(cart: Cart): void {
    if (cart.items.length === 0) return;
    this.show((carts) =>
      carts.map((known) => (known.id === cart.id ? withKnownLines([cart], carts)[0] : known)),
    );
  }

  dropLine(lineId: number): void {
    this.show((carts) =>
      carts.map((cart) => ({ ...cart, items: cart.items.filter(({ id }) => id !== lineId) })),
    );
  }

  dropCart(cartId: number): void {
    this.reads.clear();
    this.showTotals({ cart_id: cartId, total_price: 0, total_items: 0 });
  }

  private publish(key: string, read: Cart[]): Cart[] {
    const carts = withKnownLines(read, this.loaded()[key] ?? none);
    this.loaded.update((loaded) => ({ ...loaded, [key]: carts }));
    this.unchanged.add(key);
    if (key === this.visits.buyer().key) {
      this.freshness.set('fresh');
      this.getCart.next(carts.length > 0 ? carts : null);
      this.pushItems.next(carts);
    }
    return carts;
  }

  /** An answer doesn't name the buyer, so its cart is looked for in everybody's. */
  private show(change: (carts: Cart[]) => Cart[]): void {
    this.loaded.update((loaded) =>
      Object.fromEntries(Object.entries(loaded).map(([key, carts = none]) => [key, change(carts)])),
    );
  }
}
