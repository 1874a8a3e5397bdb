import { computed, Injectable, signal, untracked } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { UserService } from '../account/user.service';
import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';
import { SharedWork } from '../shell/core/shared-work';
import { patience } from '../shell/core/waited-for';
import { within } from '../shell/core/within';
import { type Buyer, buyerOf, noVisit, type Person } from './buyer';
import type { Market, MarketId } from './market.model';
import { MarketService } from './market.service';
import { sellingTerms, tellsAll } from './selling-terms';
import { type StoredAnswers, StoredVisitService } from './stored-visit.service';
import { VisitReaderService } from './visit-reader.service';
import type { Answers, Visit } from './visit.model';
import { wholesaleMarks } from './wholesale';

const nobody: Person = { user: null, profile: null };

/**
 * Knows who buys what where. Each store has one visit, which all its pages share, and the customer is in the store
 * of the page on his screen.
 */
@Injectable({ providedIn: 'root' })
export class VisitService {
  private readonly person = signal(nobody);
  /** The last visit to each store, by the store's id. */
  private readonly visits = signal<Partial<Record<string, Visit>>>({});
  /** The store of the page on the screen. */
  private readonly currentStoreId = signal<string | undefined>(undefined);
  private readonly currentVisit = computed(() => this.visitTo(this.currentStoreId() ?? '') ?? null);

  /** For the page of a store: who buys there at this very moment. A tap takes the value, and hands it down. */
  readonly buyer = computed(() => buyerOf(this.person(), this.currentVisit()), { equal: haveSameFields });

  private readonly published = new BehaviorSubject<Visit | null>(null);
  /** The current visit, told again whenever something of it changes. Null once the customer has ended it. */
  readonly visit$ = this.published.asObservable();

  /** The highest number that a sale has got. */
  private newestSale = 0;
  /** Of each store, the reading of the credit that began last. */
  private readonly creditReads = new Map<string, Promise<Visit['credit']>>();
  /** Undefined once the customer has looked for another store, or somebody has signed in. */
  private answersOfLastLaunch: Promise<StoredAnswers | undefined> = this.storedVisit.read();
  /** Replaced whenever somebody signs in, by which a read notices that it began for somebody else. */
  private storeReads = new SharedWork<string, Market>();
  private readonly details = new SharedWork<string, Market>();

  constructor(
    private readonly marketService: MarketService,
    private readonly reader: VisitReaderService,
    private readonly storedVisit: StoredVisitService,
    userService: UserService,
  ) {
    userService.externalProfile$.subscribe((profile) =>
      this.person.update((person) => ({ ...person, profile })),
    );
    // A visitor who signs in gets other prices, so his visits begin anew.
    userService.userSubject.subscribe(({ id }) => {
      if (id !== this.person().user?.id) this.forgetVisits();
    });
    userService.currentUser$.subscribe((user) => this.person.update((person) => ({ ...person, user })));
  }

  /** The store's page is on the screen, and all that it needs is known. */
  isIn(marketId: MarketId): boolean {
    return String(this.buyer().market?.id) === String(marketId);
  }

  /** Who buys in a store, also while another one's page is on the screen. */
  buyerAt(marketId: MarketId): Buyer {
    return buyerOf(this.person(), this.visitTo(marketId));
  }

  /** What shows of a store that has been entered, also while nobody can buy there yet. */
  storeAt(marketId: MarketId): Market | undefined {
    return this.visits()[String(marketId)]?.market;
  }

  /**
   * Who will buy in a visit that has yet to begin, or in a store of a list: there, a salesperson's last answer counts
   * until he looks for another store.
   */
  buyerIn(visit: Visit | Pick<Visit, 'market'>): Buyer {
    const known = this.visits()[String(visit.market.id)];
    return buyerOf(this.person(), { ...noVisit, ...(known?.ended ? undefined : known), ...visit });
  }

  /**
   * Reads all that can be known about a visit without a question, for `begin`. Without answers, those that were given
   * for this store before still count. Fails where that would mislead: see `VisitReaderService.read`. A store of which
   * too little is known is awaited: its page reads the rest.
   */
  async prepare(store: Market, given?: Answers): Promise<Visit> {
    const number = ++this.newestSale;
    const former = given ? undefined : await this.formerAnswers(String(store.id));
    const answers = given ?? former ?? {};
    const known = this.knownInFull(store);
    const visit = known ? await this.reader.read(known, answers) : awaitedVisit(store, answers);
    return { ...visit, credit: null, sale: former?.sale ?? number };
  }

  /** For whoever can't let a page await the store: its own record, unless this one tells as much. */
  async inFull(store: Market): Promise<Market> {
    return this.knownInFull(store) ?? this.readDetail(store.id);
  }

  /** A prepared visit, once a salesperson has said for whom he buys. */
  servedTo(visit: Visit, { customer = null, singleSale = false }: Answers): Visit {
    return { ...visit, customer, singleSale, sale: ++this.newestSale };
  }

  /** Makes this the visit to its store. The store's pages show it as soon as one of them is on the screen. */
  begin(prepared: Visit): void {
    const id = String(prepared.market.id);
    const known = this.visits()[id];
    // While the visit was prepared, a salesperson may have said anew for whom he buys in this store.
    const hasNewerAnswers = !!known && known.sale > prepared.sale;
    const { market, awaited } = prepared;
    const isKnownCustomer = !!known?.customer && known.customer.id === prepared.customer?.id;
    const visit = hasNewerAnswers
      ? { ...known, market, awaited: awaited || known.awaited }
      : { ...prepared, credit: isKnownCustomer ? known.credit : null };
    this.put({ ...visit, ended: false });
    if (visit.awaited) this.completeBeside(id);
    // A salesperson may change the customer on the store's own page: nobody enters it then.
    if (id === this.currentStoreId()) void this.renewCredit(id);
  }

  /** A page of this store is about to show. */
  enter(marketId: MarketId): void {
    const id = String(marketId);
    const visit = this.visits()[id];
    const comesIn = visit !== this.published.value;
    this.currentStoreId.set(id);
    if (visit?.ended) this.change(id, { ended: false });
    else this.publish();
    const isRead = this.visitTo(id) && this.marketService.ownRecordOf(id);
    if (!isRead) this.completeBeside(id);
    if (comesIn) void this.renewCredit(id);
  }

  /**
   * Whose carts a page of this store shows. After a reload that is known before `complete` has ended, which also waits
   * for his prices.
   */
  async cartBuyerAt(marketId: MarketId): Promise<Buyer> {
    const id = String(marketId);
    if (!this.visitTo(id)) {
      const store = await this.readDetail(marketId);
      const answers = (await this.formerAnswers(id)) ?? {};
      if (!this.visitTo(id)) return this.reader.expectedBuyer(store, answers);
    }
    return this.buyerAt(marketId);
  }

  /** Reads the store of a page's address in full. If it has no visit yet, as after a reload, one begins. */
  complete(marketId: MarketId): Promise<Market> {
    return this.storeReads.run(String(marketId), () => this.readStore(marketId));
  }

  /** In this store, a salesperson buys for somebody else from now on. */
  async serve(marketId: MarketId, { customer = null, singleSale = false }: Answers): Promise<void> {
    const id = String(marketId);
    this.change(id, { customer, singleSale, credit: null, sale: ++this.newestSale });
    await within(patience, this.renewCredit(id));
  }

  /** After an order: it has used up credit, and a sale without a registered customer was for this order only. */
  async endSale({ market, sale }: Pick<Buyer, 'market' | 'sale'>): Promise<void> {
    const id = String(market?.id);
    const visit = this.visits()[id];
    if (visit?.singleSale && visit.sale === sale) {
      this.change(id, { singleSale: false, sale: ++this.newestSale });
    }
    await this.renewCredit(id);
  }

  /** Reads anew what the company that is bought for may still spend. When that fails, the known credit stays. */
  async renewCredit(marketId: MarketId): Promise<void> {
    const id = String(marketId);
    const visit = this.visitTo(id);
    if (!visit?.customer) return;
    const reading = this.reader.readCredit(visit.market, visit.customer);
    this.creditReads.set(id, reading);
    const credit = await reading;
    const now = this.visits()[id];
    // An order changes the credit, and a salesperson the customer: only what was asked for last counts.
    const isNewest = this.creditReads.get(id) === reading && now?.customer?.id === visit.customer.id;
    const isKnown = !credit && !!now?.credit;
    if (isNewest && !isKnown) this.change(id, { credit });
  }

  /**
   * The customer looks for another store. From now on, each way into a store asks a salesperson again for whom he
   * buys. Only a page that was left open goes on with its own sale.
   */
  end(): void {
    this.visits.update((visits) =>
      Object.fromEntries(
        Object.entries(visits).map(([id, visit]) => [id, visit && { ...visit, ended: true }]),
      ),
    );
    this.answersOfLastLaunch = Promise.resolve(undefined);
    this.published.next(null);
    this.storedVisit.forget();
  }

  /** A page that needs the store asks for it, too, and hears of a failure. */
  private completeBeside(marketId: MarketId): void {
    this.complete(marketId).catch(logFailure('Store'));
  }

  private async readStore(marketId: MarketId): Promise<Market> {
    const id = String(marketId);
    const { storeReads } = this;
    const detail = await this.readDetail(marketId);
    // Whatever led into the store was wrong about how it sells: all that followed from it is read anew.
    const entered = this.visitTo(id)?.market;
    const isMisled = !!entered && sellingTerms(entered) !== sellingTerms({ ...entered, ...detail });
    if (isMisled) this.change(id, { awaited: true });
    const prepared = this.visitTo(id) ?? (await this.prepare(detail));
    const isForSomebodyElse = this.storeReads !== storeReads;
    if (isForSomebodyElse) return this.complete(marketId);
    const known = this.visitTo(id);
    const awaiting = this.visits()[id];
    // While the visit was prepared, a salesperson may have said anew for whom he buys in this store.
    if (!known && awaiting && awaiting.sale > prepared.sale) return this.readStore(marketId);
    const visit = known ?? { ...prepared, ended: awaiting?.ended };
    // A detail knows nothing of the wholesale marks, which the way into the store may have given to its record.
    const market = { ...visit.market, ...detail, ...wholesaleMarks(visit.market), id: visit.market.id };
    if (!known || !sameValues(known.market, market)) this.put({ ...visit, market });
    if (!known) void this.renewCredit(id);
    return market;
  }

  /** The visit to a store of which all is known. */
  private visitTo(marketId: MarketId): Visit | undefined {
    const visit = this.visits()[String(marketId)];
    return visit?.awaited ? undefined : visit;
  }

  private knownInFull(store: Market): Market | undefined {
    const own = this.marketService.ownRecordOf(store.id);
    if (own) return { ...store, ...own, id: store.id };
    return tellsAll(store) ? store : undefined;
  }

  private readDetail(marketId: MarketId): Promise<Market> {
    return this.details.run(String(marketId), () => this.marketService.getMarketDetail(marketId));
  }

  /** What was answered about the customer when this store was visited last, unless that sale has ended. */
  private async formerAnswers(storeId: string): Promise<(Answers & Pick<Visit, 'sale'>) | undefined> {
    const former = this.visits()[storeId];
    if (former) return former.ended ? undefined : former;
    const stored = await this.answersOfLastLaunch;
    const isOfOtherStore = !!stored?.storeId && stored.storeId !== storeId;
    if (!stored || isOfOtherStore) return undefined;
    return { customer: stored.customer, singleSale: stored.singleSale, sale: 0 };
  }

  private change(storeId: string, terms: Partial<Visit>): void {
    const visit = this.visits()[storeId];
    if (visit) this.put({ ...visit, ...terms });
  }

  private put(visit: Visit): void {
    this.visits.update((visits) => ({ ...visits, [String(visit.market.id)]: visit }));
    this.publish();
  }

  /** Tells the current visit to those who follow it, and keeps it for the next launch. */
  private publish(): void {
    const visit = untracked(this.currentVisit);
    const former = this.published.value;
    if (visit === former) return;
    if (visit) {
      // The page of an ended sale may still show for a moment. What is answered then doesn't bring the sale back.
      if (visit.ended) return;
      this.storedVisit.keep(visit);
      if (visit.market !== former?.market) this.marketService.setMarket(visit.market);
    }
    this.published.next(visit);
  }

  private forgetVisits(): void {
    this.visits.set({});
    this.published.next(null);
    this.storeReads = new SharedWork();
    this.answersOfLastLaunch = Promise.resolve(undefined);
  }
}

/** Its store's own record will be read with these answers. */
function awaitedVisit(market: Market, { customer = null, singleSale = false, toSell }: Answers) {
  return { ...noVisit, market, customer, singleSale, toSell, awaited: true };
}

/** Spares the pages a new reading when only what they don't show of a visit has changed. */
function haveSameFields(one: Buyer, other: Buyer): boolean {
  return (Object.keys(one) as (keyof Buyer)[]).every((name) => one[name] === other[name]);
}
