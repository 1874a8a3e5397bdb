import { computed, Injectable, Injector, linkedSignal, resource, signal, untracked } from '@angular/core';
import { CartService } from '../cart/cart.service';
import type { DeliveryType } from '../cart/checkout-request.model';
import { PlatformService } from '../device/platform.service';
import type { Address } from '../location/location.model';
import { pointOf } from '../location/point-of';
import type { CartSplit } from '../markets/market.model';
import { MarketTermsService } from '../markets/market-terms.service';
import { once } from '../shell/core/once';
import { isAwaited, lastValueOf, valueOf } from '../shell/core/read-value';
import { saysNothing } from '../shell/core/records-of';
import { waitedFor } from '../shell/core/waited-for';
import { CheckoutReads } from './checkout-reads';
import { addressText } from './address-text';
import { goodsSaid, type Said } from './confirmation';
import { keptChoice, offersHours } from './delivery-hours';
import {
  type BuyerContact,
  type DeliveryOption,
  type DeliveryWindow,
  type PartnerPayment,
  type Receivement,
  type SalespersonPayment,
  typeReceivementList,
} from './order.model';
import { PaymentDraft } from './payment-draft';
import { type OrderReads, readAnew } from './read-anew';
import { linesOf } from './revision/amount-lines';
import { CustomerAddresses } from './salesperson/customer-addresses';
import { calcTotal, deliveryFee, isSplit } from './totals';

/** The order that a checkout is putting together. Its page provides it; steps read it and report choices to it. */
@Injectable()
export class OrderDraft {
  readonly market = this.reads.market;
  readonly cart = this.reads.cart;
  readonly profile = this.reads.profile;
  readonly platformCode = this.platform.orderCode;

  // Who buys, who sells

  /** A salesperson sells to the customer whom he has chosen. */
  readonly isSalesforceFlow = computed(
    () => !!this.market().is_salesforce_flow && this.reads.buyer().isSeller && !this.reads.buyer().singleSale,
  );
  private readonly partnerPayment = signal<PartnerPayment | undefined>(undefined);
  /** How a partner's buyer pays; undefined until the partner opens the sell view. */
  readonly paymentPickup = this.partnerPayment.asReadonly();
  private readonly salespersonPayment = signal<SalespersonPayment | undefined>(undefined);
  /** How a salesperson's customer pays. */
  readonly selectedTypePayment = this.salespersonPayment.asReadonly();
  private readonly bySlip = computed(() => this.selectedTypePayment() === 'boleto');
  /** The order is a sale to somebody else. */
  readonly viewVender = computed(() => !!this.partnerPayment() || !!this.salespersonPayment());
  private readonly typedContact = signal<Partial<BuyerContact>>({});
  readonly contact = computed<BuyerContact>(() => {
    const customer = this.isSalesforceFlow() ? this.reads.buyer().customer : null;
    const cellphone = customer?.phone ?? '';
    const email = customer?.email ?? '';
    return { cellphone, email, cpf: '', observation: '', ...this.typedContact() };
  });
  private readonly knownPhone = signal('');
  /** The phone of a partner's buyer who is registered; empty for any other. */
  readonly registeredPhone = this.knownPhone.asReadonly();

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
  /** Undefined in a store that offers neither delivery nor pick-up. */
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
      return this.market().is_external_sale ? list.find((address) => address.default) : usualAddress(list);
    },
  });
  private readonly billetAddress = linkedSignal<Address[], Address | undefined>({
    source: this.customerAddresses.list,
    computation: (list, previous) =>
      list.find(({ id }) => id === previous?.value?.id) ?? this.customerAddresses.usual(),
  });
  readonly salesForceBilletSelectedAddress = this.billetAddress.asReadonly();
  readonly currentSelectedAddress = computed(() => {
    if (this.selectedTypePayment()) return this.bySlip() ? this.billetAddress() : undefined;
    if (this.viewVender()) return addressOfSeller(this.reads.addresses());
    return this.reads.externaAddress() ?? this.ownAddress();
  });

  /** Hours that the store no longer offers go. */
  private readonly window = linkedSignal<ReturnType<CheckoutReads['newestSchedule']>, DeliveryWindow>({
    source: this.reads.newestSchedule,
    computation: (schedule, previous) => {
      const window = previous?.value ?? noWindow;
      if (!schedule || window.notHavehourPreference) return window;
      return offersHours(schedule.hours, window, schedule.preference) ? window : noWindow;
    },
  });
  readonly scheduleData = this.window.asReadonly();
  /** What a customer's hour fields show. The step that holds them is made anew whenever he comes back to it. */
  readonly hourChoice = linkedSignal(() => {
    const schedule = this.reads.newestSchedule();
    return schedule && keptChoice(schedule.hours, untracked(this.window), schedule.preference);
  });
  /** It is said from when on the order is delivered, or that any hour will do. */
  readonly hasWindow = computed(
    () => this.window().notHavehourPreference || !!this.window().delivery_starts_at,
  );
  /** The order says between which hours the goods shall come. */
  private readonly namesHours = computed(() =>
    this.viewVender() ? this.bySlip() && this.isDelivery() : !!this.market().is_bookable_delivery,
  );
  /** The store has begun to book its deliveries, has stopped offering the chosen hours, or hasn't proposed any yet. */
  readonly lacksWindow = computed(() => this.namesHours() && this.isDelivery() && !this.hasWindow());
  /** No screen offers the other ways to receive an order. */
  readonly receivement: Receivement = typeReceivementList[0];

  // Invoice

  private readonly invoice = signal<boolean | undefined>(undefined);
  /** Whether an invoice is wanted; undefined until the customer has said so. */
  readonly wantsInvoice = this.invoice.asReadonly();

  // Amounts

  /** Other goods or another address make another key, so that no answer for the former ones is ever shown. */
  private readonly deliveryKey = computed(() => {
    const address = this.currentSelectedAddress();
    return [this.reads.goods(), address?.id, address?.coordinates].join();
  });
  /** Where the chosen address lies. The customer may never have put it on the map. */
  private readonly place = computed(() => {
    const address = this.currentSelectedAddress();
    return address && pointOf(address);
  });
  /** Null for an address outside the delivery area. */
  private readonly feeRead = resource({
    params: () => (this.reads.goods() && this.place() ? this.deliveryKey() : undefined),
    loader: async () => {
      const place = this.place();
      if (!place) return null;
      const read = this.cartService.getDeliveryTax(this.market().id, this.cart(), [place.lat, place.lng]);
      return (await waitedFor(read)).value;
    },
  });
  /** The chosen address's fee before any campaign, also during a pick-up. 0 is free. */
  readonly deliveryValue = computed(() => valueOf(this.feeRead) ?? undefined);
  /** From which a delivery's address comes. */
  private readonly addressesRead = computed(() =>
    this.bySlip() ? this.customerAddresses.read : this.reads.addressesRead,
  );
  readonly feeState = computed(() => {
    if (!this.currentSelectedAddress()) {
      if (isAwaited(this.addressesRead())) return 'loading';
      return this.addressesRead().error() ? 'failed' : 'no-address';
    }
    if (!this.place()) return 'unplaced';
    if (isAwaited(this.feeRead)) return 'loading';
    if (this.feeRead.error()) return 'failed';
    return this.deliveryValue() === undefined ? 'outside' : 'known';
  });

  private readonly splitKey = computed(() => {
    if (!this.reads.goods() || !this.market().is_split_orders) return undefined;
    return this.isDelivery() ? this.deliveryKey() : this.reads.goods();
  });
  /** The fees that the sums of a split contain. */
  private readonly fees = computed(() =>
    [valueOf(this.reads.serviceFeeRead), this.isDelivery() && this.deliveryValue()].join(),
  );
  private readonly splitRead = resource({
    params: this.splitKey,
    loader: async () => {
      const addressId = this.isDelivery() ? this.currentSelectedAddress()?.id : undefined;
      const split = await waitedFor(this.marketTerms.getCartSplit(this.cart().id, addressId));
      // A tap reads the split and its fees at the same time.
      const feeReads = [this.reads.serviceFeeRead, ...(this.isDelivery() ? [this.feeRead] : [])];
      await once(() => !feeReads.some((read) => read.isLoading()), this.injector);
      return { ...split, fees: this.fees() };
    },
  });
  private readonly newestSplit = lastValueOf(this.splitRead, this.splitKey);
  /** Nobody knows whether the cart stays whole. */
  private readonly mayBeSplit = computed(() => !!this.splitKey() && !this.newestSplit());
  /** Only where the cart becomes two orders or more. Their sums hold as long as the fees in them. */
  readonly cartSplit = computed(() => {
    const split = this.newestSplit();
    return isSplit(split) && split.fees === this.fees() ? split : undefined;
  });

  /**
   * The server grants free shipping only to an order that sends its campaign. Each customer's own order does, but of
   * all sales only a partner's to an unregistered buyer who pays in person.
   */
  private readonly sendsCampaign = computed(() => {
    // The sums of a split cart know of no campaign.
    if (isSplit(this.newestSplit())) return false;
    if (!this.viewVender()) return true;
    if (this.selectedTypePayment()) return false;
    return this.paymentPickup() === 'pickup' && !this.registeredPhone();
  });
  readonly campaign = computed(() => {
    const isDue = this.sendsCampaign() && !this.mayBeSplit();
    const campaign = isDue ? this.reads.campaignFreteInfo() : undefined;
    return campaign && !saysNothing(campaign) ? campaign : undefined;
  });
  /** The fee is shown without the reduction that the customer may have earned. */
  readonly mayCostLess = computed(() => {
    const fee = this.deliveryValue();
    if (!fee || !this.isDelivery() || !this.sendsCampaign()) return false;
    const isWithheld = this.mayBeSplit() && deliveryFee(fee, this.reads.campaignFreteInfo()) < fee;
    return this.reads.lacksFreeShipping() || (isWithheld && !this.splitRead.isLoading());
  });
  /** The buyer of a payment link says himself where the goods go, and pays for that. */
  private readonly paysDelivery = computed(
    () => this.isDelivery() && this.selectedTypePayment() !== 'link de pagamento',
  );
  readonly totals = computed(() => {
    const fee = this.deliveryValue();
    return calcTotal(this.cart(), {
      serviceTax: this.reads.serviceTax(),
      deliveryTx: this.paysDelivery() && fee !== undefined ? deliveryFee(fee, this.campaign()) : 0,
      split: this.cartSplit(),
    });
  });

  /** No amount of the total is awaited. A reduced delivery may still lower it: the confirming tap waits for that. */
  readonly isSettled = computed(
    () => !this.reads.isChanging() && !(this.isDelivery() && this.feeState() === 'loading'),
  );
  /** The goods can get to a customer who buys for himself. */
  readonly isDeliverable = computed(() =>
    this.isDelivery() ? this.feeState() === 'known' : this.deliveryType() === 'pickup',
  );
  /** The goods can get to a salesperson's customer, whose delivery needs its window too. */
  readonly reachesCustomer = computed(() => this.isDeliverable() && (!this.isDelivery() || this.hasWindow()));

  constructor(
    readonly reads: CheckoutReads,
    readonly payment: PaymentDraft,
    private readonly customerAddresses: CustomerAddresses,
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
    const others = [this.customerAddresses.read, this.feeRead, this.splitRead, ...this.payment.shownReads()];
    for (const read of others) read.reload();
  }

  chooseDeliveryType(type: DeliveryType): void {
    this.chosenType.set(type);
    if (type === 'delivery') this.retryFee();
  }

  chooseAddress(address: Address): void {
    this.ownAddress.set(address);
    this.retryFee();
  }

  chooseBilletAddress(address: Address): void {
    this.billetAddress.set(address);
    this.retryFee();
  }

  /** Whatever was answered: the area server may have named no fee by mistake. A split holds only with its own fees. */
  retryFee(): void {
    const reads = this.currentSelectedAddress() ? [this.feeRead, this.splitRead] : [this.addressesRead()];
    for (const read of reads) read.reload();
  }

  /** Reads anew what may lower the fee. */
  retryDiscount(): void {
    for (const read of [this.reads.freeShippingRead, this.splitRead]) read.reload();
  }

  chooseWindow(window: DeliveryWindow): void {
    this.window.set(window);
  }

  answerInvoice(wanted: boolean): void {
    this.invoice.set(wanted);
  }

  /** Opens the sell view, or changes how its buyer pays. */
  sell(payment: PartnerPayment): void {
    this.partnerPayment.set(payment);
  }

  chooseSalespersonPayment(payment: SalespersonPayment): void {
    this.salespersonPayment.set(payment);
  }

  changeContact(contact: Partial<BuyerContact>): void {
    this.typedContact.update((typed) => ({ ...typed, ...contact }));
  }

  /** Empty for a buyer whom the group doesn't know. */
  setRegisteredPhone(phone: string): void {
    this.knownPhone.set(phone);
  }

  /** The server has refused the order. What it may have spoken of, and no tap reads by itself, is read again. */
  noteRefusal(): void {
    this.reads.noteRefusal();
    this.payment.noteRefusal();
  }

  // Confirming

  /** Undefined once the cart is closed. */
  says(): Said | undefined {
    if (this.reads.state() === 'closed') return undefined;
    // Without its fee the total isn't known; outside the delivery area a partner may sell all the same.
    const sellsOutside = this.viewVender() && this.feeState() === 'outside';
    const lacksFee = this.paysDelivery() && this.feeState() !== 'known' && !sellsOutside;
    const market = this.market();
    return {
      total: lacksFee ? undefined : this.totals().display_total,
      amounts: linesOf(this),
      goods: goodsSaid(this.cart().items),
      parts: this.cartSplit()?.orders.map(partSaid).sort(),
      coupon: this.cart().cupom?.code,
      store: market.company_name,
      delivery: [this.deliveryType(), this.placeSaid()],
      hours: this.namesHours() && this.scheduleData(),
      invoice: [market.is_nf_request, this.wantsInvoice()],
      payments: this.viewVender() ? [] : this.payment.says(),
      commission: this.viewVender() ? this.reads.commission() : undefined,
    };
  }

  /** Asks anew for all that `says` depends on. */
  readAgain(): Promise<boolean> {
    return readAnew(() => this.shownReads(), this.injector);
  }

  /** Where the goods go. The buyer of a partner says that himself. */
  private placeSaid(): string | null | undefined {
    if (this.paymentPickup()) return undefined;
    const address = this.isDelivery() ? this.currentSelectedAddress() : this.reads.externaAddress();
    return address ? addressText(address) : this.isDelivery() ? undefined : this.market().full_address;
  }

  private shownReads(): OrderReads {
    const { reads, payment } = this;
    // Nobody needs the fees of a cart that is no more.
    if (reads.state() === 'closed') return { needed: [reads.cartRead], informing: [] };
    const hasInstallments = !this.viewVender() && payment.typePaymentSelected() !== 'pix';
    return {
      needed: [
        reads.cartRead,
        reads.serviceFeeRead,
        ...(this.paysDelivery() ? [this.addressesRead(), this.feeRead] : []),
        // Its payment names them.
        ...(this.bySlip() ? [reads.installmentsRead] : []),
      ],
      informing: [
        reads.marketRead,
        // A store whose split can't be read sells the cart as it is.
        this.splitRead,
        ...(this.namesHours() ? [reads.schedule] : []),
        ...(this.isDelivery() && this.sendsCampaign() ? [reads.freeShippingRead] : []),
        ...(this.viewVender() ? [reads.commissionRead] : payment.shownReads()),
        ...(hasInstallments ? [reads.installmentsRead] : []),
      ],
    };
  }
}

const noWindow: DeliveryWindow = {
  delivery_starts_at: '',
  delivery_ends_at: '',
  notHavehourPreference: false,
};

/** A partner's sale is sent without an address: the server charges the delivery to his default one, else to his newest. */
function addressOfSeller(list: Address[]): Address | undefined {
  return list.find((address) => address.default) ?? list.toSorted((one, other) => one.id - other.id).at(-1);
}

function usualAddress(list: Address[]): Address | undefined {
  return list.find((address) => address.default) ?? list.at(-1);
}

/** What a review says of one of the deliveries that a cart becomes. In one order, as of the goods. */
function partSaid({ amount, delivery_tax, products_count }: CartSplit['orders'][number]): string {
  return [amount, delivery_tax, products_count].join();
}
