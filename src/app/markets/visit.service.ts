import { computed, Injectable, untracked } from '@angular/core';
import { UserService } from '../account/user.service';
import { PageStoreService } from '../device/page-store.service';
import { logFailure } from '../shell/core/log-failure';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { sameValues } from '../shell/core/same-values';
import { type Buyer, buyerOf, type Person } from './buyer';
import { CampaignPricesService } from './campaign-prices.service';
import type { Market, MarketId } from './market.model';
import { MarketService } from './market.service';
import { VisitReaderService } from './visit-reader.service';
import type { Answers, Visit } from './visit.model';
import { wholesaleMarks } from './wholesale';

const nobody: Person = { user: null, profile: null };
const noTerms = { customer: null, singleSale: false, credit: null, campaignProducts: null };

/** What was answered in the app's last run. */
interface LastRun extends Pick<Visit, 'customer' | 'singleSale' | 'sale'> {
  /** The store in which it ended, where that is known. */
  id: string | null;
}

/**
 * Knows who buys what where. Each store has one visit, which all its pages share, and the customer is in the store
 * of the page on his screen. The phone's store keeps the visit for the next launch only.
 */
@Injectable({ providedIn: 'root' })
export class VisitService {
  /** By store: the last visit to each. */
  private readonly visits = this.personalData.keptSignal<Partial<Record<string, Visit>>>({});
  private readonly storeId = this.personalData.keptSignal<string | undefined>(undefined);
  private readonly person = this.personalData.keptSignal(nobody);
  private readonly open = computed(() => this.visits()[this.storeId() ?? ''] ?? null);

  /** For the page of a store: who buys there at this very moment. A tap takes the value, and hands it down. */
  readonly buyer = computed(() => buyerOf(this.person(), this.open()));

  private readonly shown = this.personalData.kept<Visit | null>(null);
  /** The visit of the page on the screen, told again whenever something of it changes. Null once he has ended it. */
  readonly visit$ = this.shown.asObservable();

  /** The stores whose sale has ended, although pages of it may still be open. */
  private readonly ended = new Set<string>();
  private readonly completing = new Map<string, Promise<Market>>();
  private sales = 0;
  /** Begun, and not yet on the screen: what it says of credit is new. */
  private begun?: Visit;
  private lastRun: Promise<LastRun | undefined> = this.readLastRun();

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly reader: VisitReaderService,
    private readonly pageStore: PageStoreService,
    private readonly personalData: PersonalDataService,
  ) {
    userService.externalProfile$.subscribe((profile) =>
      this.person.update((person) => ({ ...person, profile })),
    );
    // Who signs in on the way has other prices than the visitor, so his visits begin anew.
    userService.userSubject.subscribe(({ id }) => {
      if (id !== this.person().user?.id) this.forgetVisits();
    });
    userService.currentUser$.subscribe((user) => this.person.update((person) => ({ ...person, user })));
    personalData.forgotten$.subscribe(() => this.forgetVisits());
  }

  /** The store's page is on the screen, and all that it needs is known. */
  isIn(marketId: MarketId): boolean {
    return String(this.buyer().market?.id) === String(marketId);
  }

  /** Who buys in a store, also while another one's page is on the screen. */
  buyerAt(marketId: MarketId): Buyer {
    return buyerOf(this.person(), this.visits()[String(marketId)]);
  }

  /** Who will buy in a visit that has yet to begin, or in a store of which only the record is known. */
  buyerIn(visit: Visit | Pick<Visit, 'market'>): Buyer {
    return buyerOf(this.person(), { ...noTerms, sale: 0, ...visit });
  }

  /**
   * Reads all that can be known about a visit without a question, for `begin`. It never fails. Without answers,
   * those that were given for this store still count.
   */
  async prepare(store: Market, given?: Answers): Promise<Visit> {
    const newSale = ++this.sales;
    const former = given ? undefined : await this.formerAnswers(String(store.id));
    const visit = await this.reader.read(store, given ?? former ?? {});
    return { ...visit, sale: former?.sale ?? newSale };
  }

  /** The same visit, once a salesperson has said for whom he buys. */
  async servedTo(visit: Visit, { customer = null, singleSale = false }: Answers): Promise<Visit> {
    const sale = ++this.sales;
    const credit = await this.reader.readCredit(visit.market, customer);
    return { ...visit, customer, singleSale, credit: credit ?? null, sale };
  }

  /** From now on this is the visit to its store: its pages show it as soon as one of them is on the screen. */
  begin(visit: Visit): void {
    const id = String(visit.market.id);
    const now = this.visits()[id];
    // While this one was being read, he may have said anew for whom he buys there.
    const next = now && now.sale > visit.sale ? { ...now, market: visit.market } : visit;
    this.ended.delete(id);
    this.begun = next;
    this.put(next);
  }

  /** A page of this store is about to show. */
  enter(marketId: MarketId): void {
    const id = String(marketId);
    const visit = this.visits()[id];
    const comesBack = visit !== this.shown.value && visit !== this.begun;
    this.storeId.set(id);
    this.ended.delete(id);
    this.publish();
    if (!visit) this.complete(marketId).catch(logFailure('Store'));
    else if (comesBack) void this.renewCredit(id);
    this.begun = undefined;
  }

  /** The store of a page's address, in full. After a reload its visit begins with that. */
  complete(marketId: MarketId): Promise<Market> {
    const id = String(marketId);
    const completing =
      this.completing.get(id) ?? this.read(marketId).finally(() => this.completing.delete(id));
    this.completing.set(id, completing);
    return completing;
  }

  /** In this store, a salesperson buys for somebody else from now on. */
  async serve(marketId: MarketId, { customer = null, singleSale = false }: Answers): Promise<void> {
    const id = String(marketId);
    this.change(id, { customer, singleSale, credit: null, sale: ++this.sales });
    await this.renewCredit(id);
  }

  /** Once it is ordered: the next sale is a new question, and this one has used up credit. */
  async endSale({ market, sale }: Pick<Buyer, 'market' | 'sale'>): Promise<void> {
    const id = String(market?.id);
    const visit = this.visits()[id];
    if (visit?.singleSale && visit.sale === sale) this.change(id, { singleSale: false, sale: ++this.sales });
    await this.renewCredit(id);
  }

  /**
   * Whom a salesperson buys for, and at which prices, ends when he looks for another store: whatever leads into a
   * store from now on asks him again. Only a page that was left open goes on with its own sale.
   */
  end(): void {
    for (const id of Object.keys(this.visits())) this.ended.add(id);
    this.lastRun = Promise.resolve(undefined);
    this.shown.next(null);
    this.pageStore.remove('settledMarket');
    this.keep(noTerms);
  }

  private async read(marketId: MarketId): Promise<Market> {
    const id = String(marketId);
    const { user } = this.person();
    const detail = await this.marketService.getMarketDetail(marketId);
    const visit = this.visits()[id] ?? (await this.prepare(detail));
    // Somebody has signed in meanwhile, and other terms hold for him.
    if (this.person().user?.id !== user?.id) return this.complete(marketId);
    const known = this.visits()[id] ?? visit;
    // The way into the store may have marked it as a company's, of which its detail knows nothing.
    const market = { ...known.market, ...detail, ...wholesaleMarks(known.market), id: known.market.id };
    const isNews = !this.visits()[id] || !sameValues(known.market, market);
    if (isNews) this.put({ ...known, market });
    return market;
  }

  private async formerAnswers(
    id: string,
  ): Promise<Pick<Visit, 'customer' | 'singleSale' | 'sale'> | undefined> {
    const former = this.visits()[id];
    if (former) return this.ended.has(id) ? undefined : former;
    const lastRun = await this.lastRun;
    return !lastRun?.id || lastRun.id === id ? lastRun : undefined;
  }

  private async readLastRun(): Promise<LastRun> {
    const id = this.pageStore.get('settledMarket');
    const [customer, singleSale] = await Promise.all([
      this.userService.getCustomerStorage(),
      this.marketService.getStorageVendaAvulsa(),
    ]);
    return { id, customer, singleSale: !!singleSale, sale: 0 };
  }

  private async renewCredit(id: string): Promise<void> {
    const visit = this.visits()[id];
    if (!visit?.customer) return;
    const credit = await this.reader.readCredit(visit.market, visit.customer);
    // By now he may buy for somebody else. What was known stays where it can't be read.
    if (credit !== undefined && this.visits()[id]?.customer === visit.customer) this.change(id, { credit });
  }

  private change(id: string, terms: Partial<Visit>): void {
    const visit = this.visits()[id];
    if (visit) this.put({ ...visit, ...terms });
  }

  private put(visit: Visit): void {
    this.visits.update((visits) => ({ ...visits, [String(visit.market.id)]: visit }));
    this.publish();
  }

  /** Tells the visit of the page on the screen to those who follow it, and to the phone's store. */
  private publish(): void {
    const [visit, former] = [untracked(this.open), this.shown.value];
    if (visit === former) return;
    if (visit) {
      this.pageStore.set('settledMarket', String(visit.market.id));
      this.keep(visit);
      if (visit.market !== former?.market) this.marketService.setMarket(visit.market);
    }
    this.shown.next(visit);
  }

  private keep(visit: Pick<Visit, 'customer' | 'singleSale' | 'credit' | 'campaignProducts'>): void {
    const { userService, marketService, campaignPrices } = this;
    const { customer, singleSale, credit, campaignProducts } = visit;
    if (customer) userService.setCustomerStorage(customer);
    else userService.removeCustomerStorage();
    if (credit) userService.setBalanceStorage(credit);
    else userService.removeBalanceStorage();
    void (singleSale ? marketService.setStorageVendaAvulsa() : marketService.removeStorageVendaAvulsa());
    void (campaignProducts
      ? campaignPrices.setStorageCampaignProducts(campaignProducts)
      : campaignPrices.removeStorageCampaignProducts());
  }

  private forgetVisits(): void {
    this.visits.set({});
    this.shown.next(null);
    this.completing.clear();
    this.ended.clear();
    this.lastRun = Promise.resolve(undefined);
  }
}
