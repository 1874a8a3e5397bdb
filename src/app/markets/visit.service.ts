import { Injectable } from '@angular/core';
import type { CreditLimit, ExternalSaleProfile, SellerCustomer, User } from '../account/user.model';
import { UserService } from '../account/user.service';
import { PageStoreService } from '../device/page-store.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import type { Address, Location } from '../location/location.model';
import { ufOf } from '../location/uf-of';
import { logFailure } from '../shell/core/log-failure';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { sameValues } from '../shell/core/same-values';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import { CampaignPricesService, type CampaignProducts } from './campaign-prices.service';
import { CustomerCreditService } from './customer-credit.service';
import type { Market, MarketId } from './market.model';
import { MarketService } from './market.service';
import { asWholesale, sellsWholesale, wholesaleMarks } from './wholesale';

/** What only the customer can tell about a visit. */
export interface Answers {
  /** Whom a salesperson buys for. */
  customer?: SellerCustomer | null;
  /** A salesperson sells without a registered customer. */
  singleSale?: boolean;
  /** Where an external-sale store delivers. */
  address?: Address;
  /** The store was chosen from a list of those in which partners sell, or of those of the electronics channel. */
  toSell?: 'partner' | 'electronics';
}

/** What the phone stores with the current store. */
interface Terms {
  /** The company that is bought for, where it isn't the user himself. */
  customer: SellerCustomer | null;
  singleSale: boolean;
  /** What that company may still spend here by bank slip. */
  credit: CreditLimit | null;
  campaignProducts: CampaignProducts | null;
}

/** One stay in a store. */
export interface Visit extends Terms {
  market: Market;
  toSell?: Answers['toSell'];
  /** Who was signed in. */
  userId?: User['id'];
}

const noTerms: Terms = { customer: null, singleSale: false, credit: null, campaignProducts: null };

/**
 * The visit to a store, whichever way led into it: the only writer of the current store and of what the phone
 * stores with it. A page belongs to the visit in which it was opened.
 */
@Injectable({ providedIn: 'root' })
export class VisitService {
  private readonly visit = this.personalData.kept<Visit | null>(null);
  /** Told again whenever something of it changes: its pages share the one record. */
  readonly visit$ = this.visit.asObservable();
  /** By the page; null for those outside of stores. */
  private pages = new WeakMap<object, { visit: Visit | null } | null>();
  /** Of the store's page that showed last. */
  private onTop?: { visit: Visit | null };

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly customerCredit: CustomerCreditService,
    private readonly pageStore: PageStoreService,
    private readonly toast: ToastService,
    private readonly personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => {
      this.onTop = undefined;
      this.pages = new WeakMap();
    });
    // Who signs in on the way has other prices than the visitor: the page that opens then begins anew.
    userService.userSubject.subscribe(({ id }) => {
      if (this.open && this.open.userId !== id) this.end();
    });
  }

  private get open(): Visit | null {
    return this.visit.value;
  }

  isIn(marketId: MarketId): boolean {
    return !!this.open && isStore(this.open.market, marketId);
  }

  /**
   * Reads all that can be known about a visit without a question. It never fails, and nothing changes yet. Without
   * answers, those that were given for this store still count.
   */
  async prepare(store: Market, given?: Answers): Promise<Visit> {
    const [user, answers] = await Promise.all([
      this.userService.getCurrentUser(),
      given ?? this.answersFor(store),
    ]);
    const profile = user?.external_sale_profile;
    const isWholesale = sellsWholesale(store, profile);
    const [customer, campaignProducts] = await Promise.all([
      answers.customer ?? (isWholesale && profile?.is_customer ? this.companyOf(profile) : null),
      this.readPrices(store, user, answers.address),
      user && (profile ?? store.is_salesforce_flow) && this.readSaleProfile(store, user, isWholesale),
    ]);
    const singleSale = !!answers.singleSale && !!profile?.is_seller && !customer;
    // Who sells there sells to companies, also before he has chosen one.
    const forCompany = !!customer || (!!profile?.is_seller && !singleSale);
    const market = isWholesale && forCompany ? asWholesale(store, profile) : store;
    const credit = await this.customerCredit.read(market, customer);
    const terms = { customer, singleSale, credit, campaignProducts };
    return { market, toSell: answers.toSell, userId: user?.id, ...terms };
  }

  /** The same visit, once a salesperson has said for whom he buys. */
  async servedTo(visit: Visit, { customer = null, singleSale = false }: Answers): Promise<Visit> {
    const credit = await this.customerCredit.read(visit.market, customer);
    return { ...visit, customer, singleSale, credit };
  }

  /** From now on the customer is in this store. */
  begin(visit: Visit): void {
    this.pageStore.set('settledMarket', String(visit.market.id));
    this.keep(visit);
    this.marketService.setMarket(visit.market);
    this.visit.next(visit);
  }

  /** The store of a page's address, in full. It is entered where the customer isn't in it, as after a reload. */
  async complete(marketId: MarketId): Promise<Market> {
    const before = this.open;
    const detail = await this.marketService.getMarketDetail(marketId);
    if (this.open && isStore(this.open.market, marketId)) return this.layOver(this.open, detail);
    const visit = await this.prepare(detail);
    // Unless the customer has entered another one meanwhile.
    if (this.open !== before) return visit.market;
    this.begin(visit);
    if (this.onTop) this.onTop.visit = visit;
    return visit.market;
  }

  /** In his store, a salesperson buys for somebody else from now on. */
  async serve({ customer = null, singleSale = false }: Answers): Promise<void> {
    if (!this.open) return;
    this.change(this.open, { customer, singleSale, credit: null });
    await this.readCredit();
  }

  /** The next sale is a new question, and this one has used up credit. */
  async endSale(): Promise<void> {
    if (this.open?.singleSale) this.change(this.open, { singleSale: false });
    await this.readCredit();
  }

  private async readCredit(): Promise<void> {
    const { open } = this;
    if (!open?.customer) return;
    const { customer } = open;
    const credit = await this.customerCredit.read(open.market, customer);
    // By now he may buy for somebody else.
    if (open.customer === customer) this.change(open, { credit });
  }

  /** Whom a salesperson buys for, and at which prices, ends when he looks for another store. */
  end(): void {
    this.visit.next(null);
    this.pageStore.remove('settledMarket');
    this.keep(noTerms);
  }

  /** A page is about to show, and hasn't heard of it yet. Whether it is a store's is settled the first time. */
  enterPage(page: object, inStore: boolean): void {
    if (!this.pages.has(page)) this.pages.set(page, inStore ? { visit: this.open } : null);
    const place = this.pages.get(page);
    if (!place) return;
    this.onTop = place;
    if (!place.visit || this.isIn(place.visit.market.id)) {
      place.visit = this.open;
      return;
    }
    this.begin(place.visit);
    void this.readCredit();
  }

  /** The answers of the open visit, or those of the app's last run. */
  private async answersFor({ id }: Market): Promise<Answers> {
    const settled = this.pageStore.get('settledMarket');
    if (settled && settled !== String(id)) return {};
    const [customer, singleSale] = await Promise.all([
      this.userService.getCustomerStorage(),
      this.marketService.getStorageVendaAvulsa(),
    ]);
    return { customer, singleSale: !!singleSale, toSell: this.open?.toSell };
  }

  /** The way into a store may have marked it as a company's, of which its detail knows nothing. */
  private layOver(open: Visit, detail: Market): Market {
    const known = open.market;
    const market = { ...known, ...detail, ...wholesaleMarks(known), id: known.id };
    if (!sameValues(known, market)) {
      open.market = market;
      this.marketService.setMarket(market);
    }
    return market;
  }

  private change(visit: Visit, terms: Partial<Terms>): void {
    Object.assign(visit, terms);
    if (visit !== this.open) return;
    this.keep(terms);
    this.visit.next(visit);
  }

  /** Writes apply in order, so that whoever reads next finds them. */
  private keep({ customer, singleSale, credit, campaignProducts }: Partial<Terms>): void {
    const { userService, marketService, campaignPrices } = this;
    if (customer) userService.setCustomerStorage(customer);
    else if (customer === null) userService.removeCustomerStorage();
    if (credit) userService.setBalanceStorage(credit);
    else if (credit === null) userService.removeBalanceStorage();
    if (singleSale) void marketService.setStorageVendaAvulsa();
    else if (singleSale === false) void marketService.removeStorageVendaAvulsa();
    if (campaignProducts) void campaignPrices.setStorageCampaignProducts(campaignProducts);
    else if (campaignProducts === null) void campaignPrices.removeStorageCampaignProducts();
  }

  /** A company that buys for itself. */
  private async companyOf({ customer, document }: ExternalSaleProfile): Promise<SellerCustomer | null> {
    if (customer && !Array.isArray(customer)) return customer;
    const read = waitedFor(this.userService.getInfoCustomer(document));
    return (await read.catch(logFailure('Company'))) ?? null;
  }

  /** For the screens of the store, with the customers to choose from where a salesperson must name one. */
  private async readSaleProfile(store: Market, user: User, isWholesale: boolean): Promise<void> {
    const [read, customers] = await Promise.all([
      waitedFor(this.userService.getExternalProfile(isWholesale ? 0 : 1)).catch(logFailure('Sale profile')),
      store.is_salesforce_flow
        ? waitedFor(this.userService.getSellerCustomer()).catch(logFailure('Customers'))
        : undefined,
    ]);
    const stored = await this.userService.getUserExternalProfileStorage();
    // A salesperson stays one while a server fails: else he would buy for himself.
    const profile = read ?? stored ?? user.external_sale_profile;
    if (!profile) return;
    const known = Array.isArray(stored?.customer) ? stored.customer : null;
    const customer = profile.is_customer ? profile.customer : (customers ?? known);
    this.userService.setUserExternalProfileStorage({ ...profile, customer });
    if (store.is_salesforce_flow && profile.is_seller && !customer) {
      void this.toast.customToast('errorToast', 'Ops! Não foi possível carregar seus clientes.');
    }
  }

  /** Without them the store shows its ordinary prices. */
  private async readPrices(
    store: Market,
    user: User | null,
    given?: Address,
  ): Promise<CampaignProducts | null> {
    if (!store.is_wholesale && !store.is_external_sale) return null;
    const place = store.is_wholesale
      ? this.shoppingPlace()
      : (given ?? (await this.deliveryAddress(store, user)));
    if (!store.is_wholesale && !place) return null;
    const read = this.campaignPrices.getCampaignProducts({
      filial_id: store.is_wholesale ? store.filial_id : null,
      state: ufOf(place?.state) ?? '',
      city: place?.city ?? place?.name ?? '',
    });
    return (await waitedFor(read).catch(logFailure('Campaign prices'))) ?? null;
  }

  /** The default city stands in for a phone that doesn't tell its place: the one he shops for is nearer the truth. */
  private shoppingPlace(): Location | null {
    const { currentLocation, marketCurrentLocation } = this.currentLocationService;
    return (currentLocation?.code ? null : currentLocation) ?? marketCurrentLocation ?? currentLocation;
  }

  private async deliveryAddress({ id }: Market, user: User | null): Promise<Address | null> {
    if (!user) return null;
    const read = waitedFor(this.addressService.getCurrentExternalMarketAddressData(id));
    return (await read.catch(logFailure('Delivery address'))) ?? null;
  }
}

function isStore(market: Market, id: MarketId): boolean {
  return String(market.id) === String(id);
}
