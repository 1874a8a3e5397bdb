import { Injectable, signal } from '@angular/core';
import { discountOf } from '../../cart/cart-totals';
import type { Cart } from '../../cart/cart.model';
import { CartService } from '../../cart/cart.service';
import { KnownAnswer } from '../../checkout/known-answer';
import { pointOf } from '../../location/point-of';
import { failureOf } from '../../shell/core/http-failure';
import { logFailure } from '../../shell/core/log-failure';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { recordOf } from '../../shell/core/records-of';
import { sumOf } from '../../shell/widgets/money';
import { CheckoutDoverService } from '../checkout-dover.service';
import { CheckoutVisit } from '../checkout-page/checkout-visit';
import type { CartPackage, MarketDelivery } from '../electronics.model';
import { OffersService } from '../offers.service';
import { packageFee, repriced, valueWithTax } from '../package-rules';
import { PaymentChoices } from './payment-choices';

type OfferQuestion = Parameters<OffersService['getMarketDelivery']>;

/** 'unoffered': its offers couldn't be read. 'unknown': it may be an order already. */
export type PackageState = 'unoffered' | 'sending' | 'refused' | 'unknown';

/** Has the cart split into packages, and knows what is offered of each and what it costs. */
@Injectable({ providedIn: 'root' })
export class CartPackages {
  private readonly splitRead = signal<'loading' | 'ready' | 'failed'>('loading');
  readonly split = this.splitRead.asReadonly();
  private readonly byPackage = this.personalData.keptSignal<Partial<Record<number, PackageState>>>({});
  readonly states = this.byPackage.asReadonly();
  private readonly reasons = this.personalData.keptSignal<Partial<Record<number, string>>>({});
  /** Why the server has refused a package, where it says so. */
  readonly refusals = this.reasons.asReadonly();

  private readonly knownSplit = new KnownAnswer((cartId: string) => this.openPackages(cartId));
  private readonly knownAddress = new KnownAnswer(({ marketId, id }: { marketId: string; id?: number }) =>
    this.offersService.getAddress(marketId, String(id)),
  );
  /** By package. */
  private readonly offers = new Map<number, KnownAnswer<OfferQuestion, MarketDelivery>>();
  /** By cart, the ids of the packages still to be ordered. A late order asks for them after the checkout was left. */
  private readonly unpaid = new Map<string, Set<number>>();

  constructor(
    private readonly visit: CheckoutVisit,
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly offersService: OffersService,
    private readonly cartService: CartService,
    private readonly paymentChoices: PaymentChoices,
    private readonly personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => {
      this.knownSplit.forget();
      this.knownAddress.forget();
      this.offers.clear();
      this.unpaid.clear();
    });
  }

  open(): Promise<void> {
    // Of a former visit, only an order that is still being sent matters.
    this.byPackage.update((states) =>
      Object.fromEntries(Object.entries(states).filter(([, state]) => state === 'sending')),
    );
    this.knownSplit.forget();
    return this.splitOrder();
  }

  async splitOrder(): Promise<void> {
    this.splitRead.set('loading');
    const packages = await this.readSplit().catch(logFailure('Packages'));
    if (!packages) return this.splitRead.set('failed');
    this.splitRead.set('ready');
    this.update(() => packages);
    await this.offer(packages);
  }

  /** False where nothing is offered, or the offers can't be read. */
  async getMarketDelivery(entry: CartPackage): Promise<boolean> {
    const address = this.visit.chooseAddress();
    const point = address && pointOf(address);
    if (this.states()[entry.id] === 'unoffered') this.mark(entry.id, undefined);
    const lines = entry.items.map(({ product: { sku }, quantity }) => ({ product: { sku }, quantity }));
    const reading = point && this.offersOf(entry.id).read([point, lines]);
    const market_delivery = reading && (await this.visit.answerOf(reading).catch(logFailure('Offers')));
    const offered = { ...entry, market_delivery };
    if (!market_delivery || packageFee(offered) === undefined) {
      this.mark(entry.id, 'unoffered');
      return false;
    }
    this.change(entry.id, { market_delivery, value_with_tax: valueWithTax(offered) });
    return true;
  }

  /** Undefined once the package is ordered, or its checkout was left. */
  withId(id: number): CartPackage | undefined {
    return this.visit.packages().find((entry) => entry.id === id);
  }

  /**
   * Reads anew all that is shown of a package. What was chosen for it stays, and the other packages stay as they are until
   * they are paid. Each answer changes the list as it stands by then: meanwhile another package may have been paid, or its
   * payment changed. False where an answer is missing.
   */
  async readAgain(id: number): Promise<boolean> {
    const paysByCard = this.withId(id)?.payments?.type === 'card';
    const [packages, areCardsRead] = await Promise.all([
      this.readSplit(),
      !paysByCard || this.paymentChoices.getPayments(),
      this.renewAddress(),
    ]);
    const newest = packages.find((entry) => entry.id === id);
    const known = [...this.visit.packages(), ...this.visit.finishedPackages().finishedPackages];
    const added = packages
      .filter((entry) => !known.some((other) => other.id === entry.id))
      .map((entry, index) => named(entry, known.length + index));
    this.update((open) => [
      ...open.flatMap((entry) => (entry.id === id ? (newest ? renewed(entry, newest) : []) : entry)),
      ...added,
    ]);
    void this.offer(added);

    const entry = this.withId(id);
    if (!entry) return true;
    const isOffered = await this.getMarketDelivery(entry);
    this.update((open) => open.map((other) => (other.id === id ? this.payable(other) : other)));
    return isOffered && areCardsRead;
  }

  /** The packages that the server holds open. A cart whose last package was ordered is gone. */
  openPackages(cartId: string): Promise<Cart[]> {
    return this.cartService.split(cartId).catch((reason: unknown) => {
      if (failureOf(reason).status === 404) return [];
      throw reason;
    });
  }

  change(id: number, changes: Partial<CartPackage>): void {
    const entry = this.withId(id);
    if (!entry) return;
    this.update((open) => this.checkoutDoverService.updatedPackages({ ...entry, ...changes }, entry, open));
  }

  /** `reason`: the server's words. */
  mark(id: number, state: PackageState | undefined, reason?: string): void {
    this.byPackage.update((states) => ({ ...states, [id]: state }));
    this.reasons.update((reasons) => ({ ...reasons, [id]: reason }));
  }

  /** The finished package tells how it was paid, whatever was chosen while a late answer was awaited. */
  finish(ordered: CartPackage, orderId: number): void {
    // The checkout was left, and the next visit reads its own packages.
    if (!this.withId(ordered.id)) return;
    const packages = this.checkoutDoverService.updatedPackages(ordered, ordered, this.visit.packages());
    const { finishedPackages } = this.visit.finishedPackages();
    this.checkoutDoverService.getFinishedPackages(ordered, packages, finishedPackages, orderId);
    this.update((open) => open);
    this.checkoutDoverService.updateFinish(true);
  }

  async dropCartIfLast(cartId: string, orderedId: number): Promise<void> {
    const unpaid = this.unpaid.get(cartId);
    if (unpaid?.delete(orderedId) && unpaid.size === 0) await this.cartService.removeCartFromStorage(cartId);
  }

  /** It may have been edited or deleted on another phone. */
  private async renewAddress(): Promise<void> {
    const { id } = this.visit.chooseAddress() ?? {};
    const reading = this.knownAddress.read({ marketId: this.visit.marketId() ?? '', id });
    this.checkoutDoverService.setChooseAddress(await this.visit.answerOf(reading));
  }

  /** A card that the customer has no more pays nothing. */
  private payable(entry: CartPackage): CartPackage {
    const card = this.visit.payments().find(({ paymentId }) => paymentId === entry.payments?.paymentId);
    return repriced(entry, card?.installment);
  }

  private async readSplit(): Promise<CartPackage[]> {
    const cartId = this.visit.cartId() ?? '';
    const packages = (await this.visit.answerOf(this.knownSplit.read(cartId))).map(packageOf);
    if (packages.length > 0) this.unpaid.set(cartId, new Set(packages.map(({ id }) => id)));
    return packages;
  }

  /** For packages that the customer sees for the first time. */
  private async offer(packages: CartPackage[]): Promise<void> {
    for (const { id } of packages) this.offers.delete(id);
    await Promise.all(packages.map((entry) => this.getMarketDelivery(entry)));
  }

  private offersOf(id: number): KnownAnswer<OfferQuestion, MarketDelivery> {
    const known =
      this.offers.get(id) ?? new KnownAnswer((question) => this.offersService.getMarketDelivery(...question));
    this.offers.set(id, known);
    return known;
  }

  private update(change: (open: CartPackage[]) => CartPackage[]): void {
    const packages = change(this.visit.packages());
    this.checkoutDoverService.setPackages(packages);
    // The cart costs what its packages come to: since it was read, prices may have changed or a package may have gone.
    const parts = [...packages, ...this.visit.finishedPackages().finishedPackages];
    const total_price = sumOf(...parts.map((entry) => entry.total_price));
    const cart = this.visit.cart();
    this.checkoutDoverService.setCart(cart && { ...cart, total_price });
    this.checkoutDoverService.sumTaxes(packages, this.visit.cart());
  }
}

function packageOf(cart: Cart, index: number): CartPackage {
  const entry = recordOf<CartPackage>(cart, ({ delivery_type }) =>
    ['delivery', 'pickup'].includes(delivery_type),
  );
  return named({ ...entry, total_discounts: discountOf(cart) }, index);
}

function named(entry: CartPackage, index: number): CartPackage {
  return { ...entry, package_name: `Pacote ${index + 1}` };
}

/** The package as it was read last, with what the checkout has added to the one before. */
function renewed({ package_name, market_delivery, payments }: CartPackage, newest: CartPackage): CartPackage {
  return { ...newest, package_name, market_delivery, payments };
}
