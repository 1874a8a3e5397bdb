import { Injectable } from '@angular/core';
import type { CreditLimit, ExternalSaleProfile, SellerCustomer, User } from '../account/user.model';
import { UserService } from '../account/user.service';
import { PageStoreService } from '../device/page-store.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import type { Address, Location } from '../location/location.model';
import { ufOf } from '../location/uf-of';
import { logFailure } from '../shell/core/log-failure';
import { dropped, PersonalDataService, signOuts } from '../shell/core/personal-data.service';
import { sameValues } from '../shell/core/same-values';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import { CampaignPricesService, type CampaignProducts } from './campaign-prices.service';
import { failureOf } from '../shell/core/http-failure';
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

/** The store that a page's address names, and the visit in which it shows it. */
interface Place {
  marketId?: MarketId;
  visit: Visit | null;
}

/** One stay in a store. */
export interface Visit extends Terms {
  market: Market;
  toSell?: Answers['toSell'];
  /** Who was signed in. */
  userId?: User['id'];
}

/** In milliseconds: no store waits longer for what it can open without. */
const patience = 10_000;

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
  /** The visits of the stores' pages; null for a page outside of stores. */
  private pages = new WeakMap<object, Place | null>();
  private readonly completing = new Map<string, Promise<Market>>();
  /** The last visit to each store, for a page that the browser's history makes anew. */
  private readonly unended = new Map<string, Visit>();
  /** How often a visit began or ended. */
  private changes = 0;

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly pageStore: PageStoreService,
    private readonly toast: ToastService,
    private readonly personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => this.forgetPages());
    // Who signs in on the way has other prices than the visitor: the page that shows then begins anew.
    userService.userSubject.subscribe(({ id }) => {
      if (!this.open || this.open.userId === id) return;
      this.forgetPages();
      this.end();
    });
  }

  private get open(): Visit | null {
    return this.visit.value;
  }

  /** For whoever acts on a page whose store is still being entered. */
  async settled(): Promise<void> {
    await Promise.allSettled(this.completing.values());
  }

  isIn(marketId: MarketId): boolean {
    return !!this.open && isStore(this.open.market, marketId);
  }

  /**
   * Reads all that can be known about a visit without a question, for `begin`. It never fails. Without answers,
   * those that were given for this store still count.
   */
  async prepare(store: Market, given?: Answers): Promise<Visit> {
    const before = signOuts();
    const [user, stored, answers] = await Promise.all([
      this.userService.getCurrentUser(),
      this.userService.getUserExternalProfileStorage(),
      given ?? this.answersFor(store),
    ]);
    const profile = user?.external_sale_profile;
    // The picker of a centre has just read where he sells, which his account may not tell yet.
    const isWholesale = sellsWholesale(store, profile) || sellsWholesale(store, stored);
    const sellsToCompanies = isWholesale || !!store.is_salesforce_flow;
    const readsProfile = user && (profile ?? store.is_salesforce_flow);
    const readingProfile = readsProfile && this.readSaleProfile(store, user, isWholesale);
    const company = isWholesale && profile?.is_customer ? this.companyOf(profile) : null;
    const choosing = Promise.resolve(sellsToCompanies ? (answers.customer ?? company) : null);
    const [customer, credit, campaignProducts] = await Promise.all([
      choosing,
      choosing.then((customer) => this.readCredit(store, customer)),
      this.readPrices(store, user, answers.address),
      // Elsewhere the profile changes nothing.
      sellsToCompanies && readingProfile,
    ]);
    if (signOuts() !== before) return dropped();
    const singleSale = sellsToCompanies && !!answers.singleSale && !!profile?.is_seller && !customer;
    // Who sells there sells to companies, also before he has chosen one.
    const forCompany = !!customer || (!!profile?.is_seller && !singleSale);
    const market = isWholesale && forCompany ? asWholesale(store, profile) : store;
    const terms = { customer, singleSale, credit: credit ?? null, campaignProducts };
    return { market, toSell: answers.toSell, userId: user?.id, ...terms };
  }

  /** The same visit, once a salesperson has said for whom he buys. */
  async servedTo(visit: Visit, { customer = null, singleSale = false }: Answers): Promise<Visit> {
    const credit = await this.readCredit(visit.market, customer);
    return { ...visit, customer, singleSale, credit: credit ?? null };
  }

  /** From now on the customer is in this store. */
  begin(next: Visit): void {
    this.changes++;
    // A salesperson who begins anew in the same store stays on its pages.
    const visit = this.isIn(next.market.id) ? Object.assign(this.open!, next) : next;
    this.unended.set(String(visit.market.id), visit);
    this.pageStore.set('settledMarket', String(visit.market.id));
    this.keep(visit);
    this.marketService.setMarket(visit.market);
    this.visit.next(visit);
  }

  /** The store of a page's address, in full. It is entered where the customer isn't in it, as after a reload. */
  complete(marketId: MarketId): Promise<Market> {
    const id = String(marketId);
    const completing =
      this.completing.get(id) ?? this.read(marketId).finally(() => this.completing.delete(id));
    this.completing.set(id, completing);
    return completing;
  }

  /** In his store, a salesperson buys for somebody else from now on. */
  async serve({ customer = null, singleSale = false }: Answers): Promise<void> {
    if (!this.open) return;
    this.change(this.open, { customer, singleSale, credit: null });
    await this.renewCredit();
  }

  /** The next sale is a new question, and this one has used up credit. */
  async endSale(): Promise<void> {
    if (this.open?.singleSale) this.change(this.open, { singleSale: false });
    await this.renewCredit();
  }

  private async renewCredit(): Promise<void> {
    const { open } = this;
    if (!open?.customer) return;
    const { customer } = open;
    const credit = await this.readCredit(open.market, customer);
    // By now he may buy for somebody else. What was known stays where it can't be read.
    if (credit !== undefined && open.customer === customer) this.change(open, { credit });
  }

  /** Whom a salesperson buys for, and at which prices, ends when he looks for another store. */
  end(): void {
    this.changes++;
    if (this.open) this.unended.delete(String(this.open.market.id));
    this.visit.next(null);
    this.pageStore.remove('settledMarket');
    this.keep(noTerms);
  }

  /** A page is about to show, and hasn't heard of it yet. Its address named a store when it was opened, or none. */
  enterPage(page: object, inStore?: { marketId?: MarketId }): void {
    if (!this.pages.has(page)) this.pages.set(page, inStore ? { ...inStore, visit: null } : null);
    const place = this.pages.get(page);
    if (!place) return;
    const { marketId = this.open?.market.id, visit } = place;
    if (marketId === undefined) return;
    if (this.isIn(marketId)) place.visit = this.open;
    else if (visit) {
      this.begin(visit);
      void this.renewCredit();
    } else this.complete(marketId).catch(logFailure('Store'));
  }

  private async read(marketId: MarketId): Promise<Market> {
    const before = this.changes;
    const detail = await this.marketService.getMarketDetail(marketId);
    if (this.open && isStore(this.open.market, marketId)) return this.layOver(this.open, detail);
    // The customer may have entered or left a store meanwhile.
    const isWanted = () => this.changes === before;
    const visit = isWanted() ? await this.prepare(detail) : undefined;
    if (visit && isWanted()) this.begin(visit);
    return visit?.market ?? detail;
  }

  private forgetPages(): void {
    this.pages = new WeakMap();
    this.unended.clear();
  }

  /** Those of the last visit, also in the app's last run. */
  private async answersFor({ id }: Market): Promise<Answers> {
    const former = this.unended.get(String(id));
    if (former) return former;
    const settled = this.pageStore.get('settledMarket');
    if (settled && settled !== String(id)) return {};
    const [customer, singleSale] = await Promise.all([
      this.userService.getCustomerStorage(),
      this.marketService.getStorageVendaAvulsa(),
    ]);
    return { customer, singleSale: !!singleSale };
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

  /** Null in a store that sells to nobody's customers; undefined where it can't be read. */
  private async readCredit(
    store: Market,
    customer: SellerCustomer | null,
  ): Promise<CreditLimit | null | undefined> {
    if (!customer) return null;
    const read = this.userService.getUserBalance(store.external_code ?? '', customer.external_id);
    return waitedFor(read, patience).catch((reason: unknown) => {
      logFailure('Credit')(reason);
      if (failureOf(reason).status !== 400) return undefined;
      const text = 'Serviço temporariamente indisponível, tente novamente em alguns minutos.';
      void this.toast.customToast('errorToast', text);
      return undefined;
    });
  }

  /** A company that buys for itself. */
  private async companyOf({ customer, document }: ExternalSaleProfile): Promise<SellerCustomer | null> {
    if (customer && !Array.isArray(customer)) return customer;
    const read = waitedFor(this.userService.getInfoCustomer(document), patience);
    return (await read.catch(logFailure('Company'))) ?? null;
  }

  /** For the screens of the store, with the customers to choose from where a salesperson must name one. */
  private async readSaleProfile(store: Market, user: User, isWholesale: boolean): Promise<void> {
    const before = signOuts();
    const [read, customers] = await Promise.all([
      waitedFor(this.userService.getExternalProfile(isWholesale ? 0 : 1), patience).catch(
        logFailure('Sale profile'),
      ),
      store.is_salesforce_flow
        ? waitedFor(this.userService.getSellerCustomer(), patience).catch(logFailure('Customers'))
        : undefined,
    ]);
    if (signOuts() !== before) return dropped();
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
    return (await waitedFor(read, patience).catch(logFailure('Campaign prices'))) ?? null;
  }

  /** The default city stands in for a phone that doesn't tell its place: the one he shops for is nearer the truth. */
  private shoppingPlace(): Location | null {
    const { currentLocation, marketCurrentLocation } = this.currentLocationService;
    return (currentLocation?.code ? null : currentLocation) ?? marketCurrentLocation ?? currentLocation;
  }

  private async deliveryAddress({ id }: Market, user: User | null): Promise<Address | null> {
    if (!user) return null;
    const read = waitedFor(this.addressService.getCurrentExternalMarketAddressData(id), patience);
    return (await read.catch(logFailure('Delivery address'))) ?? null;
  }
}

function isStore(market: Market, id: MarketId): boolean {
  return String(market.id) === String(id);
}
