import { computed, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Buyer } from '../markets/buyer';
import type { VisitService } from '../markets/visit.service';
import { NewerWrites } from '../shell/core/newer-writes';
import { sameValues } from '../shell/core/same-values';
import { type CartSums, cartsAfter } from './cart-totals';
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
  private readonly loaded = signal<Partial<Record<string, Cart[]>>>({});
  /** Each buyer's newest read, by the same key. It goes when it fails, and all go when a cart changes. */
  private readonly reads = new Map<string, { carts: Promise<Cart[]>; at: number }>();
  /** The keys of those carts in `loaded` that no change has followed. */
  private readonly unchanged = new Set<string>();
  /** What the answers to changes have told, for reads that are behind. A list is read `of` its buyer's key. */
  private readonly changes = new NewerWrites<Cart[]>();

  /** The buyer's carts in the current store, as they were read last. Empty until then, whatever the server holds. */
  readonly carts = computed(() => this.cartsOf(this.visits.buyer()));

  /** The last cart that an add has begun, by its buyer's key. Until it is read, only its totals are known. */
  private readonly begun = signal<{ key: string; cart: CartSums } | null>(null);
  /** Of `carts`, and of one that was begun since. */
  readonly sums = computed<CartSums[]>(() => {
    const begun = this.begun();
    return begun?.key === this.visits.buyer().key ? [...this.carts(), begun.cart] : this.carts();
  });

  private readonly freshness = signal<'fresh' | 'behind' | 'unread'>('fresh');
  /** `carts` are 'behind' from a change until the read after it, and 'unread' where the last read failed. */
  readonly state = this.freshness.asReadonly();

  private readonly getCart = new BehaviorSubject<Cart[] | null>(null);
  /** `carts` after each read; null for none. */
  readonly readOrNull$ = this.getCart.asObservable();
  private readonly pushItems = new BehaviorSubject(none);
  readonly read$ = this.pushItems.asObservable();

  constructor(private readonly visits: VisitService) {}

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

  /** Reads a list of carts, or without a key a single one, and again where the answer is older than a change. */
  readAfterChanges(ask: () => Promise<Cart[]>, key?: string): Promise<Cart[]> {
    return this.changes.read(ask, key);
  }

  /** For a change whose answer doesn't tell the carts: a read that finds them as before is behind it. */
  expectChange(buyer: Buyer, before: Cart[]): void {
    const former = contentsOf(before);
    const isFormer = (carts: Cart[]) => sameValues(contentsOf(carts), former);
    this.changes.note('carts', (carts, key) => key === buyer.key && isFormer(carts));
  }

  /** A cart may have changed, so nothing that was read before can be trusted. */
  fallBehind(): void {
    this.reads.clear();
    // The change may have brought back what was there before the one before it.
    this.changes.forget('carts');
    this.freshness.set('behind');
    this.unchanged.clear();
  }

  showTotals(totals: CartTotals): void {
    this.outdateTotal(totals.cart_id, totals.total_price);
    this.show((carts) => cartsAfter(carts, totals));
  }

  /** For the totals that answer an add. Its cart may be new. */
  showAdded(buyer: Buyer, { cart_id, total_price, total_items }: CartTotals): void {
    const known = this.cartsOf(buyer);
    if (known.some(({ id }) => sameValues(id, cart_id))) return;
    this.begun.set({ key: buyer.key, cart: { total_price, total_items_count: total_items } });
    this.expectChange(buyer, known);
  }

  /** For the cart in a change's answer. It may come without a usable line, but only a read empties a cart here. */
  showCart(cart: Cart): void {
    this.outdateTotal(cart.id, cart.total_price);
    if (cart.items.length === 0) return;
    this.show((carts) =>
      carts.map((known) => (sameValues(known.id, cart.id) ? withKnownLines([cart], carts)[0] : known)),
    );
  }

  dropLine(lineId: number): void {
    this.changes.note(`line ${lineId}`, (carts) =>
      carts.some(({ items }) => items.some(({ id }) => id === lineId)),
    );
    this.show((carts) =>
      carts.map((cart) => ({ ...cart, items: cart.items.filter(({ id }) => id !== lineId) })),
    );
  }

  dropCart(cartId: number | string): void {
    const isIt = ({ id }: Cart) => sameValues(id, cartId);
    this.reads.clear();
    // By itself, an ordered cart can still be read.
    this.changes.note(`cart ${cartId}`, (carts, key) => !!key && carts.some(isIt));
    this.show((carts) => carts.filter((cart) => !isIt(cart)));
  }

  /** Only a read with the former total is behind: any other comes from a later change, as of another phone. */
  private outdateTotal(cartId: number, total: number): void {
    const isIt = ({ id }: Cart) => sameValues(id, cartId);
    const known = Object.values(this.loaded()).flatMap((carts = none) => carts);
    const former = known.find(isIt)?.total_price;
    // An emptied cart may be filled again under the same id.
    this.changes.forget(`cart ${cartId}`);
    this.changes.forget(`cart ${cartId} at ${total}`);
    if (former === undefined || former === total) return;
    const isFormer = (cart: Cart) => isIt(cart) && cart.total_price === former;
    this.changes.note(`cart ${cartId} at ${former}`, (carts) => carts.some(isFormer));
  }

  private publish(key: string, read: Cart[]): Cart[] {
    const carts = withKnownLines(read, this.loaded()[key] ?? none);
    this.loaded.update((loaded) => ({ ...loaded, [key]: carts }));
    this.begun.update((begun) => (begun?.key === key ? null : begun));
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

function contentsOf(carts: Cart[]): unknown {
  return carts.map(({ id, cupom, items }) => {
    const lines = items.map(({ id, quantity, price }) => [id, quantity, price]);
    return [id, cupom?.code, lines];
  });
}
