import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { Cart } from '../cart/cart.model';
import type { SavedCard } from '../checkout/payment.model';
import type { Address } from '../location/location.model';
import { VisitService } from '../markets/visit.service';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { checkoutResume } from './checkout-resume';
import type {
  CartPackage,
  CheckoutResume,
  FinishedPackages,
  ItemDelivery,
  PackagePayment,
  PaymentChoice,
} from './electronics.model';

const nothingFinished: FinishedPackages = { finishedPackages: [], packages: [], fromFinished: false };

/** What the steps of the electronics checkout share, and where a customer came from into a store. */
@Injectable({ providedIn: 'root' })
export class CheckoutDoverService {
  private readonly marketId = this.personalData.kept<string | undefined>(undefined);
  private readonly cartId = this.personalData.kept<string | undefined>(undefined);
  private readonly cart = this.personalData.kept<Cart | undefined>(undefined);
  private readonly chooseAddress = this.personalData.kept<(Address & { replace_by?: boolean }) | undefined>(
    undefined,
  );
  private readonly packages = this.personalData.kept<CartPackage[]>([]);
  private readonly finishedPackages = this.personalData.kept(nothingFinished);
  private readonly paymentList = this.personalData.kept<SavedCard[]>([]);
  private readonly payments = this.personalData.kept<PaymentChoice[]>([]);
  private readonly resume = this.personalData.kept<CheckoutResume | undefined>(undefined);
  private readonly checkoutTitle = this.personalData.kept('');
  private readonly veioDoDover = this.personalData.kept(false);
  private readonly veioSocinda = this.personalData.kept(false);

  private readonly updateFinished = new Subject<boolean>();

  readonly marketId$ = this.marketId.asObservable();
  readonly cartId$ = this.cartId.asObservable();
  readonly cart$ = this.cart.asObservable();
  readonly chooseAddress$ = this.chooseAddress.asObservable();
  /** Still to pay. */
  readonly packages$ = this.packages.asObservable();
  /** The latest order first. */
  readonly finishedPackages$ = this.finishedPackages.asObservable();
  readonly paymentList$ = this.paymentList.asObservable();
  readonly payments$ = this.payments.asObservable();
  readonly resume$ = this.resume.asObservable();
  readonly checkoutTitle$ = this.checkoutTitle.asObservable();
  /** The customer entered the store from the list of electronics stores, which no screen opens yet. */
  readonly veioDoDover$ = this.veioDoDover.asObservable();
  /** The customer entered the current store as a seller of the partner programme. */
  readonly veioSocinda$ = this.veioSocinda.asObservable();

  readonly updateFinished$ = this.updateFinished.asObservable();

  /** In the order of the cart's lines; undefined where a line's offers couldn't be read. */
  readonly marketDeliveryData = this.personalData.keptSignal<(ItemDelivery | undefined)[]>([]);

  constructor(
    private readonly personalData: PersonalDataService,
    visits: VisitService,
  ) {
    visits.visit$.subscribe((visit) => {
      this.produtoDover(visit?.toSell === 'electronics');
      this.socinda(visit?.toSell === 'partner');
    });
  }

  setMarketId(marketId: string): void {
    this.marketId.next(marketId);
  }

  setCartId(cartId: string): void {
    this.cartId.next(cartId);
  }

  setCart(cart: Cart | undefined): void {
    this.cart.next(cart);
  }

  setChooseAddress(address: (Address & { replace_by?: boolean }) | undefined): void {
    this.chooseAddress.next(address);
  }

  setPackages(packages: CartPackage[]): void {
    this.packages.next(packages);
  }

  setFinishedPackages(finished: FinishedPackages): void {
    this.finishedPackages.next(finished);
  }

  setPaymentList(cards: SavedCard[]): void {
    this.paymentList.next(cards);
  }

  setPayments(choices: PaymentChoice[]): void {
    this.payments.next(choices);
  }

  setResume(resume: CheckoutResume | undefined): void {
    this.resume.next(resume);
  }

  setCheckoutTitle(title: string): void {
    this.checkoutTitle.next(title);
  }

  produtoDover(flag: boolean): void {
    this.veioDoDover.next(flag);
  }

  socinda(flag: boolean): void {
    this.veioSocinda.next(flag);
  }

  updateFinish(flag: boolean): void {
    this.updateFinished.next(flag);
  }

  /** Whether a record says nothing, as the `delivery` of items that aren't delivered. */
  isEmpty(value?: object | null): boolean {
    return Object.values(value ?? {}).every((field) => field === null);
  }

  /** The list with one package replaced, in its place. */
  updatedPackages(newPackage: CartPackage, oldPackage: CartPackage, list: CartPackage[]): CartPackage[] {
    return list.map((entry) => (entry.id === oldPackage.id ? newPackage : entry));
  }

  /** Moves a package whose order was placed from those to pay to those finished. */
  getFinishedPackages(
    ordered: CartPackage,
    packages: CartPackage[],
    finished: CartPackage[],
    orderId: number | string,
  ): void {
    const found = packages.find(({ id }) => id === ordered.id);
    if (!found) return;
    const left = packages.filter((entry) => entry !== found);
    this.setPackages(left);
    this.setFinishedPackages({
      finishedPackages: [
        { ...found, payments: found.payments && withoutCode(found.payments), order_id: orderId },
        ...finished,
      ],
      packages: left,
      fromFinished: true,
    });
  }

  /** Publishes the totals of what is still to pay: none until the cart and every delivery fee are known. */
  sumTaxes(packages: CartPackage[], cart?: Cart): void {
    this.setResume(cart && checkoutResume(packages, cart, this.finishedPackages.value.finishedPackages));
  }

  /** Nothing of one checkout shows in the next, and no security code outlives it. */
  endCheckout(): void {
    this.setCart(undefined);
    this.setChooseAddress(undefined);
    this.setFinishedPackages(nothingFinished);
    this.setPackages([]);
    this.setPaymentList([]);
    this.setPayments([]);
    this.setResume(undefined);
    this.marketDeliveryData.set([]);
  }

  // No screen calls what follows: news of addresses and cards. The steps call `LineOffers` and `PaymentChoices` directly.

  private readonly addressAdded = this.personalData.kept<Address | undefined>(undefined);
  readonly addressAdded$ = this.addressAdded.asObservable();
  private readonly updateAddress = new Subject<boolean>();
  readonly updateAddress$ = this.updateAddress.asObservable();
  private readonly updateReplaceBy = new Subject<boolean>();
  readonly updateReplaceBy$ = this.updateReplaceBy.asObservable();
  private readonly updatePayments = new Subject<boolean>();
  readonly updatePayments$ = this.updatePayments.asObservable();

  setAddressAdded(address: Address): void {
    this.addressAdded.next(address);
  }

  updateAdr(flag: boolean): void {
    this.updateAddress.next(flag);
  }

  updateReplace(flag: boolean): void {
    this.updateReplaceBy.next(flag);
  }

  updatePmts(flag: boolean): void {
    this.updatePayments.next(flag);
  }
}

function withoutCode(payment: PackagePayment): PackagePayment {
  const kept = { ...payment };
  delete kept.cvv;
  return kept;
}
