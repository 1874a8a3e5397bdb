import { Injectable, signal } from '@angular/core';
import { discountOf } from '../../cart/cart-totals';
import type { Cart } from '../../cart/cart.model';
import { CartChangesService } from '../../cart/cart-changes.service';
import { CartService } from '../../cart/cart.service';
import { longestCheck } from '../../checkout/read-anew';
import type { Point } from '../../device/position.service';
import type { Address } from '../../location/location.model';
import { pointOf } from '../../location/point-of';
import { logFailure } from '../../shell/core/log-failure';
import { recordOf } from '../../shell/core/records-of';
import { sameValues } from '../../shell/core/same-values';
import { patience, waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { sumOf } from '../../shell/widgets/money';
import { CheckoutDoverService } from '../checkout-dover.service';
import type { CartPackage, MarketDelivery } from '../electronics.model';
import { OffersService } from '../offers.service';
import { packageFee, recognised, valueWithTax } from '../package-rules';
import { PaymentChoices } from './payment-choices';

interface OffersQuestion {
  point: Point;
  lines: Parameters<OffersService['getMarketDelivery']>[1];
}

/** 'unoffered': its offers couldn't be read. 'unknown': it may be an order already. */
export type PackageState = 'unoffered' | 'sending' | 'refused' | 'unknown';

/** Has the cart split into packages, and knows what is offered of each and what it costs. */
@Injectable({ providedIn: 'root' })
export class CartPackages {
  private readonly splitRead = signal<'loading' | 'ready' | 'failed'>('loading');
  readonly split = this.splitRead.asReadonly();
  private readonly byPackage = signal<Partial<Record<number, PackageState>>>({});
  readonly states = this.byPackage.asReadonly();
  private readonly reasons = signal<Partial<Record<number, string>>>({});
  /** Why the server has refused a package, where it says so. */
  readonly refusals = this.reasons.asReadonly();

  /** By cart, its packages still to be ordered. A late order asks for them after the checkout was left. */
  private readonly unpaid = new Map<string, CartPackage[]>();
  /** By package, the id of its cart that was sent last. */
  private readonly sentCarts = new Map<number, number>();

  constructor(
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly offersService: OffersService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly paymentChoices: PaymentChoices,
  ) {}

  open(): Promise<void> {
    // Of a former visit, only an order that is still being sent matters.
    this.byPackage.update((states) =>
      Object.fromEntries(Object.entries(states).filter(([, state]) => state === 'sending')),
    );
    return this.splitOrder();
  }

  async splitOrder(): Promise<void> {
    this.splitRead.set('loading');
    const known = this.unpaid.get(this.checkoutDoverService.cartId());
    const isOrdering = known?.some(({ id }) => this.states()[id] === 'sending');
    // A new split may call a package anew whose order is on its way.
    const packages = isOrdering ? known : await this.readSplit().catch(logFailure('Packages'));
    if (!packages) return this.splitRead.set('failed');
    this.splitRead.set('ready');
    this.update(() => packages);
    await this.offer(packages);
  }

  async getMarketDelivery(entry: CartPackage): Promise<void> {
    if (this.states()[entry.id] === 'unoffered') this.mark(entry.id, undefined);
    const question = offersQuestion(entry, this.checkoutDoverService.chooseAddress());
    const market_delivery = await this.readOffers(question).catch(logFailure('Offers'));
    const offered = { ...(this.withId(entry.id) ?? entry), market_delivery };
    if (!market_delivery || packageFee(offered) === undefined) this.mark(entry.id, 'unoffered');
    else this.change(entry.id, { market_delivery, value_with_tax: valueWithTax(offered) });
  }

  /** Undefined once the package is ordered, or its checkout was left. */
  withId(id: number): CartPackage | undefined {
    return this.checkoutDoverService.packages().find((entry) => entry.id === id);
  }

  /**
   * Reads anew all that is shown of a package, and shows it once all is there: rejects where something is missing that its
   * total depends on. What was chosen for it stays, and so do the other packages until they are paid. The answers change the
   * list as it stands by then: meanwhile another package may have been paid, or its payment changed.
   */
  async readAgain(id: number): Promise<void> {
    const known = this.withId(id);
    if (!known) return;
    const { packages, newest, address, cardTerms } = await waitedFor(this.readPackage(known), longestCheck);
    if (known.delivery_type === 'delivery') this.checkoutDoverService.chooseAddress.set(address);
    if (cardTerms) this.paymentChoices.show(cardTerms);
    const shown = [...this.checkoutDoverService.packages(), ...this.checkoutDoverService.finishedPackages()];
    const added = packages
      .filter((entry) => !shown.some((other) => other.id === entry.id))
      .map((entry, index) => named(entry, shown.length + index));
    this.update((open) => [
      ...open.flatMap((entry) => {
        if (entry.id !== id) return entry;
        return newest ? renewed(entry, newest) : [];
      }),
      ...added,
    ]);
    if (newest && packageFee(newest) === undefined) this.mark(id, 'unoffered');
    void this.offer(added);
  }

  /** Whether the page shows the package, to be paid or ordered. */
  isListed(id: number): boolean {
    return [...this.checkoutDoverService.packages(), ...this.checkoutDoverService.finishedPackages()].some(
      (entry) => entry.id === id,
    );
  }

  /** The packages that the server holds open. A cart whose last package was ordered is gone. */
  async openPackages(cartId: string): Promise<CartPackage[]> {
    const split = (await this.cartService.split(cartId)).map(packageOf);
    const isShown = cartId === this.checkoutDoverService.cartId();
    const ordered = isShown ? this.checkoutDoverService.finishedPackages() : [];
    // The split may be a moment behind an order, and call its package anew.
    const packages = recognised(split, [...(this.unpaid.get(cartId) ?? []), ...ordered]).filter(
      (entry) => !ordered.some(({ id }) => id === entry.id),
    );
    if (packages.length > 0) this.unpaid.set(cartId, packages);
    return packages;
  }

  /** The cart to order: while a package is being confirmed, a split for another one may call it anew. */
  cartToSend({ id, cart_id }: CartPackage): number {
    const unpaid = [...this.unpaid.values()].flat();
    const newest = unpaid.find((entry) => entry.id === id)?.cart_id ?? cart_id;
    this.sentCarts.set(id, newest);
    return newest;
  }

  /** The cart that the package's order names, whatever later splits call it. */
  sentCart(id: number): number {
    return this.sentCarts.get(id) ?? id;
  }

  change(id: number, changes: Partial<CartPackage>): void {
    if (!this.withId(id)) return;
    this.update((open) => open.map((entry) => (entry.id === id ? { ...entry, ...changes } : entry)));
  }

  /** `reason`: the server's words. */
  mark(id: number, state: PackageState | undefined, reason?: string): void {
    this.byPackage.update((states) => ({ ...states, [id]: state }));
    this.reasons.update((reasons) => ({ ...reasons, [id]: reason }));
  }

  /** The finished package tells how it was paid, whatever was chosen while a late answer was awaited. */
  finish(ordered: CartPackage, orderId: number): void {
    const shown = this.withId(ordered.id);
    // The checkout was left, and the next visit reads its own packages.
    if (!shown) return;
    const payments = ordered.payments && { ...ordered.payments };
    // No security code outlives its order.
    delete payments?.cvv;
    const finished = { ...ordered, package_name: shown.package_name, payments, order_id: orderId };
    this.checkoutDoverService.finishedPackages.update((others) => [finished, ...others]);
    this.update((open) => open.filter(({ id }) => id !== ordered.id));
  }

  async dropCartIfLast(cartId: string, orderedId: number): Promise<void> {
    const left = this.unpaid.get(cartId)?.filter(({ id }) => id !== orderedId);
    if (!left) return;
    this.unpaid.set(cartId, left);
    if (left.length === 0) await this.cartService.removeCartFromStorage(cartId);
  }

  private async readPackage(known: CartPackage) {
    const isDelivery = known.delivery_type === 'delivery';
    const shownAddress = this.checkoutDoverService.chooseAddress();
    const splitRead = this.readSplit();
    const newestRead = splitRead.then((packages) => packages.find(({ id }) => id === known.id));
    // Nothing of a pick-up goes to the address, which may have been edited or deleted on another phone.
    const addressRead = isDelivery ? this.readAddress() : Promise.resolve(shownAddress);
    const offersRead = askedAhead(
      offersQuestion(known, shownAddress),
      Promise.all([newestRead, addressRead]).then((found) => offersQuestion(...found)),
      (question) => this.readOffers(question),
    );
    const [packages, newest, address, offers, cardTerms] = await Promise.all([
      splitRead,
      newestRead,
      addressRead,
      // A pick-up costs nothing, and its store is known.
      isDelivery ? offersRead : informing(offersRead),
      // The server checks the card in the order itself.
      known.payments?.type === 'card' ? informing(this.readCardTerms(splitRead)) : undefined,
    ]);
    const market_delivery = offers ?? (isDelivery ? undefined : known.market_delivery);
    return { packages, address, newest: newest && { ...newest, market_delivery }, cardTerms };
  }

  private readAddress(): Promise<Address | undefined> {
    const id = this.checkoutDoverService.chooseAddress()?.id;
    return this.checkoutDoverService.answerOf(
      this.offersService.getAddress(this.checkoutDoverService.marketId(), String(id)),
    );
  }

  /** Undefined where nobody can be asked. */
  private async readOffers(question?: OffersQuestion): Promise<MarketDelivery | undefined> {
    return (
      question &&
      this.checkoutDoverService.answerOf(this.offersService.getMarketDelivery(question.point, question.lines))
    );
  }

  /** Those for what the cart costs by now. */
  private readCardTerms(splitRead: Promise<CartPackage[]>) {
    return askedAhead(
      this.checkoutDoverService.cart(),
      splitRead.then((packages) => this.cartOf(packages)),
      async (cart) => cart && this.paymentChoices.read(cart),
    );
  }

  private async readSplit(): Promise<CartPackage[]> {
    const cartId = this.checkoutDoverService.cartId();
    // A change of a line's delivery may still be on its way.
    const reading = this.cartChanges.settled().then(() => this.openPackages(cartId));
    return this.checkoutDoverService.answerOf(waitedFor(reading));
  }

  /** For packages that the customer sees for the first time. */
  private async offer(packages: CartPackage[]): Promise<void> {
    await Promise.all(packages.map((entry) => this.getMarketDelivery(entry)));
  }

  private update(change: (open: CartPackage[]) => CartPackage[]): void {
    const packages = change(this.checkoutDoverService.packages());
    this.checkoutDoverService.setPackages(packages);
    this.checkoutDoverService.cart.set(this.cartOf(packages));
  }

  /** The cart costs what its packages come to: since it was read, prices may have changed or a package may have gone. */
  private cartOf(packages: CartPackage[]): Cart | undefined {
    const cart = this.checkoutDoverService.cart();
    const parts = [...packages, ...this.checkoutDoverService.finishedPackages()];
    return cart && { ...cart, total_price: sumOf(...parts.map((entry) => entry.total_price)) };
  }
}

function offersQuestion(entry?: CartPackage, address?: Address): OffersQuestion | undefined {
  const point = address && pointOf(address);
  if (!entry || !point) return undefined;
  return {
    point,
    lines: entry.items.map(({ product: { sku }, quantity }) => ({ product: { sku }, quantity })),
  };
}

/**
 * Asks with what is known already, beside the reads from which the question follows, and once more only where they have
 * changed it.
 */
async function askedAhead<Question, Answer>(
  known: Question,
  newest: Promise<Question>,
  ask: (question: Question) => Promise<Answer>,
): Promise<Answer> {
  const early = ask(known);
  // It may fail before it is known whether its answer counts.
  early.catch(() => undefined);
  const question = await newest;
  return sameValues(question, known) ? early : ask(question);
}

/** For a read without which an order may leave. */
function informing<T>(read: Promise<T>): Promise<T | undefined> {
  return within(patience, read.catch(logFailure('Package')));
}

function packageOf(cart: Cart, index: number): CartPackage {
  const entry = recordOf<CartPackage>(cart, ({ delivery_type }) =>
    ['delivery', 'pickup'].includes(delivery_type),
  );
  return named({ ...entry, cart_id: cart.id, total_discounts: discountOf(cart) }, index);
}

function named(entry: CartPackage, index: number): CartPackage {
  return { ...entry, package_name: `Pacote ${index + 1}` };
}

/** The package as it was read last, with what the checkout has added to the one before. */
function renewed({ package_name, payments }: CartPackage, newest: CartPackage): CartPackage {
  return { ...newest, package_name, payments, value_with_tax: valueWithTax(newest) };
}
