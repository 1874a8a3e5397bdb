import { Injectable, signal } from '@angular/core';
import { filter, merge } from 'rxjs';
import { discountOf } from '../../cart/cart-totals';
import type { Cart } from '../../cart/cart.model';
import { CartService } from '../../cart/cart.service';
import { Amounts } from '../../checkout/amounts';
import { KnownAnswer, readAgain } from '../../checkout/known-answer';
import { PaymentService } from '../../checkout/payment.service';
import { pixPlacedText, PurchaseService } from '../../checkout/purchase.service';
import { PlatformService } from '../../device/platform.service';
import { StorageService } from '../../device/storage.service';
import { pointOf } from '../../location/point-of';
import { failureOf } from '../../shell/core/http-failure';
import { logFailure } from '../../shell/core/log-failure';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { recordOf } from '../../shell/core/records-of';
import { waitedFor } from '../../shell/core/waited-for';
import { sumOf } from '../../shell/widgets/money';
import { CheckoutDoverService } from '../checkout-dover.service';
import { CheckoutVisit } from '../checkout-page/checkout-visit';
import type { CartPackage, MarketDelivery, PackagePayment, PaymentChoice } from '../electronics.model';
import { OffersService } from '../offers.service';
import { packageFee, packageRequest, repriced, valueWithTax } from '../package-rules';

type OfferQuestion = Parameters<OffersService['getMarketDelivery']>;
type Read = 'loading' | 'ready' | 'failed';

/** 'unoffered': its offers couldn't be read. 'unknown': it may be an order already. */
type PackageState = 'unoffered' | 'sending' | 'refused' | 'unknown';

const pix: PaymentChoice = {
  type: 'pix',
  brand: 'Pagamento via pix',
  name: '',
  default: false,
  installment: 1,
  number: '',
};

/** Has the cart split into packages, and places each as an order of its own. It outlives the page, as a post may. */
@Injectable({ providedIn: 'root' })
export class PackagePayments {
  private readonly splitRead = signal<Read>('loading');
  readonly split = this.splitRead.asReadonly();
  private readonly cardsRead = signal<Read>('loading');
  readonly cards = this.cardsRead.asReadonly();
  private readonly byPackage = this.personalData.keptSignal<Partial<Record<number, PackageState>>>({});
  readonly states = this.byPackage.asReadonly();

  /** By package. */
  private readonly amounts = new Map<number, Amounts>();
  private readonly offers = new Map<number, KnownAnswer<OfferQuestion, MarketDelivery>>();
  /** By cart, the ids of its newest split's packages that are no order yet. Known also after the page was left. */
  private readonly unpaid = new Map<string, Set<number>>();
  private newestCards?: Promise<unknown>;

  constructor(
    private readonly visit: CheckoutVisit,
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly offersService: OffersService,
    private readonly cartService: CartService,
    private readonly paymentService: PaymentService,
    private readonly purchaseService: PurchaseService,
    private readonly platform: PlatformService,
    private readonly storage: StorageService,
    private readonly personalData: PersonalDataService,
  ) {
    merge(checkoutDoverService.updatePayments$.pipe(filter(Boolean)), paymentService.changed$).subscribe(
      () => void this.getPayments(),
    );
  }

  async open(): Promise<void> {
    // Of a former visit only a post that is still on its way matters.
    this.byPackage.update((states) =>
      Object.fromEntries(Object.entries(states).filter(([, state]) => state === 'sending')),
    );
    this.checkoutDoverService.setPayments([pix]);
    await Promise.all([this.splitOrder(), this.getPayments()]);
  }

  async splitOrder(): Promise<void> {
    this.splitRead.set('loading');
    const packages = await this.readSplit().catch(logFailure('Packages'));
    if (!packages?.length) return this.splitRead.set('failed');
    this.splitRead.set('ready');
    this.publish(packages);
    await this.offer(packages);
  }

  async getMarketDelivery(entry: CartPackage): Promise<void> {
    const address = this.visit.chooseAddress();
    const point = address && pointOf(address);
    if (!point) return;
    if (this.states()[entry.id] === 'unoffered') this.mark(entry.id, undefined);
    const lines = entry.items.map(({ product: { sku }, quantity }) => ({ product: { sku }, quantity }));
    const market_delivery = await this.visit
      .answerOf(this.offersOf(entry.id).read([point, lines]))
      .catch(logFailure('Offers'));
    const offered = { ...entry, market_delivery };
    if (!market_delivery || packageFee(offered) === undefined) return this.mark(entry.id, 'unoffered');
    this.change(entry.id, { market_delivery, value_with_tax: valueWithTax(offered) });
  }

  updatePayments({ id }: CartPackage, payments: PackagePayment | undefined): void {
    this.change(id, { payments });
  }

  /** True once the package is an order. Otherwise `states` says why not. */
  async doCheckout({ id }: CartPackage): Promise<boolean> {
    const cartId = this.visit.cartId() ?? '';
    let order = this.orderOf(id);
    if (!order || this.states()[id] === 'sending') return false;

    this.mark(id, 'sending');
    const { outcome } = await this.purchaseService.place({
      cartId: id,
      showsWait: true,
      placedText: order.entry.payments?.type === 'pix' ? pixPlacedText : undefined,
      amounts: this.amounts.get(id),
      send: () => {
        order = this.orderOf(id) ?? order;
        return this.cartService.checkout(order!.request);
      },
      isOpen: async () => (await this.openPackages(cartId)).some((other) => other.id === id),
      find: () => this.purchaseService.findOrder(id, { answerOf: (placed) => placed.id }),
      cleanUp: [
        (orderId) => this.finish(order!.entry, orderId),
        () => this.storage.remove('vudureAddress'),
        () => this.dropCartIfLast(cartId, id),
      ],
    });
    const told = { placed: undefined, failed: 'refused', unknown: 'unknown', ignored: 'unknown' } as const;
    if (outcome !== 'told') this.mark(id, told[outcome]);
    else if (this.states()[id] === 'sending') this.mark(id, undefined);
    return outcome === 'placed';
  }

  /** Packages that the customer sees for the first time. */
  private async offer(packages: CartPackage[]): Promise<void> {
    for (const { id } of packages) {
      this.amounts.set(id, this.amountsOf(id));
      this.offers.delete(id);
    }
    await Promise.all(packages.map((entry) => this.getMarketDelivery(entry)));
  }

  private offersOf(id: number): KnownAnswer<OfferQuestion, MarketDelivery> {
    const known =
      this.offers.get(id) ?? new KnownAnswer((question) => this.offersService.getMarketDelivery(...question));
    this.offers.set(id, known);
    return known;
  }

  private amountsOf(id: number): Amounts {
    const isOpen = this.visit.asOfNow();
    return new Amounts({
      read: () => this.visit.untilLeft(this.readPackageAgain(id)),
      shown: () => {
        if (!isOpen()) return undefined;
        const entry = this.packageWith(id);
        return { total: entry && valueWithTax(entry), installments: entry?.payments?.installments };
      },
    });
  }

  /** What was chosen for the package stays, and the others stay as they are until they are paid themselves. */
  private async readPackageAgain(id: number): Promise<void> {
    const known = this.visit.packages();
    const packages = await this.readSplit(known);
    const newest = packages.find((entry) => entry.id === id);
    // Another one may have been ordered while the split was read.
    const seen = [...known, ...this.visit.finishedPackages().finishedPackages];
    const added = packages
      .filter((entry) => !seen.some((other) => other.id === entry.id))
      .map((entry, index) => named(entry, seen.length + index));
    this.publish([
      ...known.flatMap((entry) => {
        if (entry.id !== id) return [entry];
        const { package_name, market_delivery, payments } = entry;
        return newest ? [{ ...newest, package_name, market_delivery, payments }] : [];
      }),
      ...added,
    ]);
    void this.offer(added);

    const entry = this.packageWith(id);
    if (!entry) return;
    await Promise.all([
      this.getMarketDelivery(entry),
      entry.payments?.type === 'card' && this.readInstallmentsAgain(),
    ]);
    if (this.states()[id] === 'unoffered') throw new Error('The offers of a package could not be read');
    const most = this.visit.payments().find(({ type }) => type === 'card')?.installment;
    this.publish(this.visit.packages().map((other) => (other.id === id ? repriced(other, most) : other)));
  }

  /** A cart whose last package was ordered is gone. */
  private openPackages(cartId: string): Promise<Cart[]> {
    return this.cartService.split(cartId).catch((reason: unknown) => {
      if (failureOf(reason).status === 404) return [];
      throw reason;
    });
  }

  private async readSplit(known?: CartPackage[]): Promise<CartPackage[]> {
    const cartId = this.visit.cartId() ?? '';
    const split = this.openPackages(cartId).then((carts) => carts.map(packageOf));
    const packages = await this.visit.answerOf(known ? readAgain(split, known) : waitedFor(split));
    if (packages.length > 0) this.unpaid.set(cartId, new Set(packages.map(({ id }) => id)));
    return packages;
  }

  /** Undefined while the package can't be paid. */
  private orderOf(id: number) {
    const entry = this.packageWith(id);
    const address = this.visit.chooseAddress();
    const request = entry && address && packageRequest(entry, address.id, this.platform.isIos ? 2 : 1);
    return request && { entry, request };
  }

  /** Pix needs neither read, and stays when they fail. */
  private async getPayments(): Promise<void> {
    const cart = this.visit.cart();
    if (!cart) return;
    this.cardsRead.set('loading');
    const read = waitedFor(
      Promise.all([
        this.paymentService.get(),
        this.paymentService.getInstallments(this.visit.marketId() ?? '', cart),
      ]),
    );
    this.newestCards = read;
    const answers = await this.visit.answerOf(read).catch(logFailure('Cards'));
    if (read !== this.newestCards) return;
    this.cardsRead.set(answers ? 'ready' : 'failed');
    if (!answers) return;
    const [{ results }, { cielo: installment }] = answers;
    this.checkoutDoverService.setPaymentList(results);
    this.checkoutDoverService.setPayments([
      ...results.map((card): PaymentChoice => ({ ...card, type: 'card', paymentId: card.id, installment })),
      pix,
    ]);
  }

  private async readInstallmentsAgain(): Promise<void> {
    const cart = this.visit.cart();
    if (!cart) return;
    const known = this.visit.payments().find(({ type }) => type === 'card')?.installment;
    const read = this.paymentService.getInstallments(this.visit.marketId() ?? '', cart);
    const most = read.then(({ cielo }) => cielo);
    const installment = await this.visit.answerOf(readAgain(most, known));
    this.checkoutDoverService.setPayments(
      this.visit.payments().map((choice) => (choice.type === 'card' ? { ...choice, installment } : choice)),
    );
  }

  /** The finished package tells how it was paid, whatever was chosen while a late answer was awaited. */
  private finish(ordered: CartPackage, orderId: number): void {
    // The next visit has yet to read its own packages.
    if (!this.packageWith(ordered.id)) return;
    const packages = this.checkoutDoverService.updatedPackages(ordered, ordered, this.visit.packages());
    const { finishedPackages } = this.visit.finishedPackages();
    this.checkoutDoverService.getFinishedPackages(ordered, packages, finishedPackages, orderId);
    this.publish(this.visit.packages());
    this.checkoutDoverService.updateFinish(true);
  }

  private async dropCartIfLast(cartId: string, orderedId: number): Promise<void> {
    const unpaid = this.unpaid.get(cartId);
    if (unpaid?.delete(orderedId) && unpaid.size === 0) await this.cartService.removeCartFromStorage(cartId);
  }

  private change(id: number, changes: Partial<CartPackage>): void {
    const entry = this.packageWith(id);
    if (!entry) return;
    this.publish(
      this.checkoutDoverService.updatedPackages({ ...entry, ...changes }, entry, this.visit.packages()),
    );
  }

  private publish(packages: CartPackage[]): void {
    this.checkoutDoverService.setPackages(packages);
    // The cart is what its packages come to: since it was read, prices may have changed, and one may have left it.
    const parts = [...packages, ...this.visit.finishedPackages().finishedPackages];
    const total_price = sumOf(...parts.map((entry) => entry.total_price));
    const cart = this.visit.cart();
    this.checkoutDoverService.setCart(cart && { ...cart, total_price });
    this.checkoutDoverService.sumTaxes(packages, this.visit.cart());
  }

  private packageWith(id: number): CartPackage | undefined {
    return this.visit.packages().find((entry) => entry.id === id);
  }

  private mark(id: number, state: PackageState | undefined): void {
    this.byPackage.update((states) => ({ ...states, [id]: state }));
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
