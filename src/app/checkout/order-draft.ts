import { computed, Injectable, Injector, linkedSignal, resource, signal } from '@angular/core';
import { CartService } from '../cart/cart.service';
import type { DeliveryType } from '../cart/checkout-request.model';
import { PlatformService } from '../device/platform.service';
import type { Address } from '../location/location.model';
import { MarketTermsService } from '../markets/market-terms.service';
import { Amounts } from './amounts';
import { CheckoutReads } from './checkout-reads';
import { KnownAnswer } from './known-answer';
import {
  type BuyerContact,
  type DeliveryOption,
  type DeliveryWindow,
  type FreeShipping,
  type PartnerPayment,
  type Receivement,
  type SalespersonPayment,
  typeReceivementList,
} from './order.model';
import { PaymentDraft } from './payment-draft';
import { once, valueOf } from './read-value';
import { calcTotal, deliveryFee, isSplit } from './totals';

/** The order that a checkout is putting together. Its page provides it; steps read it and report choices to it. */
@Injectable()
export class OrderDraft {
  readonly market = this.reads.market;
  readonly cart = this.reads.cart;
  readonly profile = this.reads.profile;
  readonly platformCode: 1 | 2 = this.platform.isIos ? 2 : 1;

  // Who buys, who sells

  /** A salesperson sells to the customer whom he has chosen. */
  readonly isSalesforceFlow = computed(
    () => !!this.market().is_salesforce_flow && this.reads.buyer().isSeller && !this.reads.buyer().singleSale,
  );
  private readonly sale = signal<PartnerPayment | undefined>(undefined);
  readonly paymentPickup = this.sale.asReadonly();
  readonly viewVender = computed(() => !!this.sale() || !!this.salespersonPayment());
  private readonly salespersonPayment = signal<SalespersonPayment | undefined>(undefined);
  readonly selectedTypePayment = this.salespersonPayment.asReadonly();
  private readonly typedContact = signal<Partial<BuyerContact>>({});
  readonly contact = computed<BuyerContact>(() => {
    const customer = this.isSalesforceFlow() ? this.reads.buyer().customer : null;
    const cellphone = customer?.phone ?? '';
    const email = customer?.email ?? '';
    return { cellphone, email, cpf: '', observation: '', ...this.typedContact() };
  });
  private readonly registeredPhone = signal('');
  /** The phone of a buyer whom the group knows. */
  readonly getInfoClient = this.registeredPhone.asReadonly();

  // Delivery

  readonly deliveryOptions = computed<DeliveryOption[]>(() => {
    const { has_delivery, has_pickup } = this.market();
    return [
      {
        value: 'delivery',
        title: 'Entrega',
        label: 'Receba no seu endereço',
        disabled: has_delivery === false,
      },
      { value: 'pickup', title: 'Retirada', label: 'Retire no local', disabled: has_pickup === false },
    ];
  });
  private readonly chosenType = signal<DeliveryType | undefined>(undefined);
  /** None in a store that does neither. */
  readonly deliveryType = computed(() => {
    const offered = this.deliveryOptions().filter(({ disabled }) => !disabled);
    return (offered.find(({ value }) => value === this.chosenType()) ?? offered.at(0))?.value;
  });
  readonly isDelivery = computed(() => this.deliveryType() === 'delivery');

  private readonly ownAddress = linkedSignal<Address[], Address | undefined>({
    source: this.reads.addresses,
    computation: (list, previous) => {
      const chosen = list.find(({ id }) => id === previous?.value?.id);
      if (chosen) return chosen;
      return this.market().is_external_sale ? list.find((address) => address.default) : standingAddress(list);
    },
  });
  private readonly billetAddress = signal<Address | undefined>(undefined);
  readonly salesForceBilletSelectedAddress = this.billetAddress.asReadonly();
  /** A partner's sale names no address: it is charged for his standing one, whichever he picked before. */
  readonly currentSelectedAddress = computed(() => {
    if (this.selectedTypePayment()) return this.billetAddress();
    if (this.viewVender()) return standingAddress(this.reads.addresses());
    return this.reads.externaAddress() ?? this.ownAddress();
  });

  private readonly window = signal<DeliveryWindow>({
    delivery_starts_at: '',
    delivery_ends_at: '',
    notHavehourPreference: false,
  });
  readonly scheduleData = this.window.asReadonly();
  /** A salesperson has said when his customer receives: a start is enough, and so is any hour. */
  readonly hasWindow = computed(
    () => this.window().notHavehourPreference || !!this.window().delivery_starts_at,
  );
  /** No screen offers another. */
  readonly receivement: Receivement = typeReceivementList[0];

  // Invoice

  private readonly invoice = signal<boolean | undefined>(undefined);
  /** Whether an invoice is wanted; undefined until the customer has said so. */
  readonly toggleChange = this.invoice.asReadonly();

  // Amounts

  /** Another address is another read, so no answer for a former one is ever shown. */
  private readonly fee = new KnownAnswer(async (_place: string) => {
    const coordinates = this.currentSelectedAddress()?.coordinates;
    if (!Array.isArray(coordinates)) return null;
    return (await this.cartService.getDeliveryTax(this.market().id, this.cart(), coordinates)).value;
  });
  private readonly feeRead = resource({
    params: () => this.reads.goods() && this.currentSelectedAddress() && this.placeKey(),
    loader: ({ params }) => this.fee.read(params),
  });
  private readonly placeKey = computed(() => {
    const address = this.currentSelectedAddress();
    return [this.reads.goods(), address?.id, address?.coordinates].join();
  });
  /** The chosen address's fee before any campaign, also during a pick-up. 0 is free. */
  readonly deliveryValue = computed(() => valueOf(this.feeRead) ?? undefined);
  readonly feeState = computed(() => {
    if (!this.currentSelectedAddress()) return 'no-address';
    if (this.feeRead.isLoading()) return 'loading';
    if (this.feeRead.error()) return 'failed';
    return this.deliveryValue() === undefined ? 'outside' : 'known';
  });

  private readonly split = new KnownAnswer((_place: string) => {
    const addressId = this.isDelivery() ? this.currentSelectedAddress()?.id : undefined;
    return this.marketTerms.getCartSplit(this.cart().id, addressId);
  });
  private readonly splitRead = resource({
    params: () => {
      if (!this.reads.goods() || !this.market().is_split_orders) return undefined;
      return this.isDelivery() ? this.placeKey() : this.reads.goods();
    },
    loader: ({ params }) => this.split.read(params),
  });
  /** Only where the cart becomes two orders or more. */
  readonly cartSplit = computed(() => [valueOf(this.splitRead)].find(isSplit));

  private readonly held = signal<{ campaign?: FreeShipping } | undefined>(undefined);
  /** The server grants only a campaign that is sent: of all sales, in person to a buyer whom it doesn't know. */
  private readonly sendsCampaign = computed(() => {
    if (this.selectedTypePayment()) return false;
    return !this.viewVender() || (this.paymentPickup() === 'pickup' && !this.getInfoClient());
  });
  readonly campaign = computed(() => {
    if (!this.sendsCampaign()) return undefined;
    const held = this.held();
    return held ? held.campaign : this.reads.campaignFreteInfo();
  });
  readonly totals = computed(() => {
    const fee = this.deliveryValue();
    const charged =
      fee !== undefined && this.isDelivery() && this.selectedTypePayment() !== 'link de pagamento';
    return calcTotal(this.cart(), {
      serviceTax: this.reads.serviceTax(),
      deliveryTx: charged ? deliveryFee(fee, this.campaign()) : 0,
      split: this.cartSplit(),
    });
  });

  /** No read is under way on which the total depends. */
  readonly isSettled = computed(
    () =>
      !this.reads.isRereading() &&
      !this.splitRead.isLoading() &&
      !(this.isDelivery() && this.feeState() === 'loading'),
  );
  readonly amounts = new Amounts({
    read: () => this.readAmounts(),
    shown: () => {
      if (this.reads.state() !== 'ready') return undefined;
      // A partner sells there all the same.
      const isOutside = !this.viewVender() && this.isDelivery() && this.feeState() === 'outside';
      const { installmentSelected, isComplete, cashbackUsed } = this.payment;
      return {
        total: isOutside ? undefined : this.totals().display_total,
        installments: isComplete() ? installmentSelected() : undefined,
        wallet: cashbackUsed(),
      };
    },
  });
  /** The goods can get to a customer who buys for himself. */
  readonly isDeliverable = computed(() =>
    this.isDelivery() ? this.feeState() === 'known' : this.deliveryType() === 'pickup',
  );
  /** The same for a salesperson's customer, whose delivery needs its window too. */
  readonly reachesCustomer = computed(() => this.isDeliverable() && (!this.isDelivery() || this.hasWindow()));

  constructor(
    readonly reads: CheckoutReads,
    readonly payment: PaymentDraft,
    private readonly cartService: CartService,
    private readonly marketTerms: MarketTermsService,
    private readonly platform: PlatformService,
    private readonly injector: Injector,
  ) {
    payment.follow(() => {
      if (!reads.isLoaded()) return undefined;
      return {
        marketId: reads.opening().marketId,
        totalPrice: this.cart().total_price,
        discounts: this.totals().total_discounts,
        total: this.totals().display_total,
        mostInstallments: reads.installmentApi(),
        billetUserBalance: reads.billetUserBalance(),
      };
    });
  }

  // Choices

  /** Reads all but the choices anew. */
  reload(): void {
    this.reads.reload();
    this.amounts.noteReading();
    this.reloadFees();
  }

  chooseDeliveryType(type: DeliveryType): void {
    this.chosenType.set(type);
    if (type === 'delivery' && !this.currentSelectedAddress()) void this.reads.reloadAddresses();
  }

  chooseAddress(address: Address): void {
    this.ownAddress.set(address);
    this.retryFee();
  }

  chooseBilletAddress(address: Address): void {
    this.billetAddress.set(address);
    this.retryFee();
  }

  retryFee(): void {
    if (this.feeRead.error()) this.feeRead.reload();
  }

  chooseWindow(window: DeliveryWindow): void {
    this.window.set(window);
  }

  changeToggle(wanted: boolean): void {
    this.invoice.set(wanted);
  }

  /** Opens the sell view, or changes how its buyer pays. */
  sell(payment: PartnerPayment): void {
    this.sale.set(payment);
  }

  chooseSalespersonPayment(payment: SalespersonPayment): void {
    this.salespersonPayment.set(payment);
  }

  changeContact(contact: Partial<BuyerContact>): void {
    this.typedContact.update((typed) => ({ ...typed, ...contact }));
  }

  /** Empty for a buyer whom the group doesn't know. */
  setInfoClient(phone: string): void {
    this.registeredPhone.set(phone);
  }

  private reloadFees(): void {
    this.feeRead.reload();
    this.splitRead.reload();
    this.payment.reloadWallet();
  }

  private async readAmounts(): Promise<void> {
    const paysByCard = !this.viewVender() && this.payment.typePaymentSelected() === 'credit-card';
    this.reads.reloadAmounts();
    if (paysByCard) this.reads.reloadInstallments();
    this.reloadFees();
    const isAwaited = () =>
      (this.isDelivery() && this.sendsCampaign() && this.reads.isReadingFreeShipping()) ||
      this.payment.isReadingWallet() ||
      (paysByCard && this.reads.isReadingInstallments());
    await once(() => this.isSettled() && !isAwaited(), this.injector);
    if (this.reads.state() === 'closed') return;
    // Without the orders of a split, the cart's own amounts count, as when the checkout was opened.
    const hasFee = !this.isDelivery() || this.feeState() !== 'failed';
    if (this.reads.state() === 'failed' || !hasFee) throw new Error('An amount could not be read');
  }

  /** A free-shipping answer that comes while the order is on its way doesn't change the total that was confirmed. */
  async holdingTotal<T>(work: () => Promise<T>): Promise<T> {
    this.held.set({ campaign: this.campaign() });
    try {
      return await work();
    } finally {
      this.held.set(undefined);
    }
  }
}

function standingAddress(list: Address[]): Address | undefined {
  return list.find((address) => address.default) ?? list.at(-1);
}
