import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  effect,
  ElementRef,
  input,
  linkedSignal,
  type OnDestroy,
  type OnInit,
  output,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { arrowDownOutline } from 'ionicons/icons';
import { from, skip } from 'rxjs';
import { UserService } from '../../account/user.service';
import { isOnScreen, returnsTo } from '../../device/page-entries';
import { PageService } from '../../device/page.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { PagedList } from '../../shell/core/paged-list';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { MorePagesComponent } from '../../shell/widgets/more-pages.component';
import { PullDirective } from '../../shell/widgets/pull.directive';
import { SteadyTapsDirective } from '../../shell/widgets/steady-taps.directive';
import { MarketPlaceService } from '../market-place.service';
import type { ListedMarket, MarketId } from '../market.model';
import { MarketService } from '../market.service';
import { OpenMarketService } from '../open-market.service';
import { type SearchRequest, SearchService } from '../search.service';
import type { Answers } from '../visit.model';
import { VisitService } from '../visit.service';
import { UnservedPlaceComponent } from '../unserved-place.component';
import { MarketCardComponent } from './market-card.component';
import { MarketListReadsService, type Question } from './market-list-reads.service';

addIcons({ arrowDownOutline });

/** The stores in which partners of the programme sell. */
const partnerCategory = 'a6936988-dac9-487a-80b3-8ff85ca8d3bf';

/** The stores that serve the market location, one category at a time. A tap on a store enters it. */
@Component({
  selector: 'search-market-list',
  imports: [
    IonRefresher,
    IonRefresherContent,
    PullDirective,
    IonSkeletonText,
    LoadFailedComponent,
    MorePagesComponent,
    MarketCardComponent,
    NgTemplateOutlet,
    SteadyTapsDirective,
    UnservedPlaceComponent,
  ],
  templateUrl: './market-list.component.html',
  styleUrl: './market-list.component.scss',
})
export class MarketListComponent implements OnInit, OnDestroy {
  /** "true" when the customer comes back with a new address for the store `marketId`. */
  readonly addedAddress = input<string>();
  readonly marketId = input<MarketId>();
  readonly scrollCategory = input(true);
  /** A partner of the programme chooses the store in which he sells. */
  readonly modalC2C = input(false);
  readonly notListMarket = input(false);
  readonly isModalDover = input(false);
  /** No screen sets it yet: lists the stores of the electronics channel, whose category is given as `marketId`. */
  readonly dover = input(false);

  /** The host's search bar shall show this text. */
  readonly clearSearch = output<string>();
  /** The partner has left for his store. */
  readonly closeModalDover = output<boolean>();

  protected readonly isPartner = resource({
    params: toSignal(this.userService.currentUser$),
    loader: () => this.reads.isPartner(),
  });
  /** The colours behind the pictures of the categories, by their number in the theme. */
  protected readonly tints = [2, 6, 5, 3, 1, 4];
  /** Drawn once the phone is idle: stores that were read ahead show before that, and need no placeholders. */
  protected readonly placeholders = toSignal(from(this.page.idle().then(() => [1, 2, 3, 4, 5])), {
    initialValue: [],
  });

  // The place for which stores are listed

  /** Grows whenever the customer or his addresses may have changed. */
  private readonly placeChecks = signal(0);
  private readonly placeCheck = resource({
    params: this.placeChecks,
    loader: () => waitedFor(this.marketPlace.settle()),
  });
  private readonly locationChange = toSignal(this.locations.marketLocationChange, { requireSync: true });
  protected readonly location = computed(() => this.locationChange()?.newLocation ?? null);
  /** The place is a street, and not a whole city. */
  protected readonly isNearby = computed(() => !!this.location()?.street);

  // The category of the listed stores

  private readonly published = toSignal(this.marketService.marketCategories$, { requireSync: true });
  /** Null when they can't be read: then stores of all categories are listed. */
  private readonly categoriesRead = resource({
    params: () => this.location() ?? undefined,
    loader: async ({ params: location }) => {
      const categories = this.marketPlace.readCategories(location).catch(logFailure('Categories of stores'));
      return (await waitedFor(categories)) ?? null;
    },
  });
  private readonly placeCategories = computed(() => valueOf(this.categoriesRead) ?? null);
  /** Until those of the place are known, the categories of the home tab stand in for them. */
  protected readonly categories = computed(() => this.placeCategories() ?? this.published()?.market ?? []);
  protected readonly categoryIds = computed(() => this.categories().map(({ category_id }) => category_id));
  /** No kind of store serves the place. Partners choose among the stores of all cities. */
  protected readonly isUnserved = computed(() => !this.modalC2C() && this.placeCategories()?.length === 0);
  protected readonly categoriesAwaited = computed(
    () => !this.categoriesRead.hasValue() && !this.categoriesRead.error() && !this.failed(),
  );
  private readonly addressedCategoryId = this.route.snapshot.paramMap.get('categoryid');
  private readonly chosenCategoryId = signal(this.addressedCategoryId);
  protected readonly selectedCategoryId = computed(() => {
    const chosen = this.chosenCategoryId();
    if (!chosen && this.dover()) return String(this.marketId() ?? '');
    const offered = this.categoryIds();
    if (chosen && (chosen === this.addressedCategoryId || offered.includes(chosen))) return chosen;
    // The customer has chosen no category, or one of another city that this city lacks.
    return offered[0] ?? '';
  });
  /**
   * The page's address names a category of which this city has no store: the home tab offered it before the phone's
   * place was known.
   */
  private readonly isOfAnotherCity = computed(() => {
    const categories = this.placeCategories();
    const isKnown =
      !categories?.length || categories.some(({ category_id }) => category_id === this.chosenCategoryId());
    const isEmpty = !this.pages.loading() && !this.pages.failed() && this.pages.items().length === 0;
    return !isKnown && isEmpty && !this.searchTerm();
  });

  // The stores

  private readonly term = signal('');
  readonly searchTerm = this.term.asReadonly();
  /** Undefined until the place and its categories are known. */
  private readonly question = computed<Question | undefined>(() => {
    const location = this.location();
    const isCategoryKnown = this.modalC2C() || this.selectedCategoryId() || this.categoriesRead.hasValue();
    if (!location || !isCategoryKnown) return undefined;
    const categoryId = this.modalC2C() ? partnerCategory : this.selectedCategoryId();
    return { location, categoryId, text: this.searchTerm() };
  });
  protected readonly pages = new PagedList(
    (question: Question, page) =>
      this.reads.page(question, page, {
        dover: this.dover(),
        notListMarket: this.notListMarket(),
        isModalDover: this.isModalDover(),
      }),
    ({ id }) => id,
  );
  protected readonly storeIds = computed(() =>
    this.pages.loading() ? undefined : this.pages.items().map(({ id }) => id),
  );
  /** One of the three reads has failed: the place, then its categories, then the stores. */
  protected readonly failed = computed(() => {
    if (this.question()) return this.pages.failed();
    if (this.location()) return !!this.categoriesRead.error();
    return !this.placeCheck.isLoading();
  });
  /** The customer comes back with a new address, and the store for which he added it is yet to open. */
  private readonly comesWithAddress = linkedSignal(() => this.addedAddress() === 'true');

  constructor(
    private readonly route: ActivatedRoute,
    private readonly marketService: MarketService,
    private readonly marketPlace: MarketPlaceService,
    private readonly reads: MarketListReadsService,
    private readonly openMarket: OpenMarketService,
    private readonly visitService: VisitService,
    private readonly locations: CurrentLocationService,
    private readonly userService: UserService,
    private readonly loading: LoadingService,
    private readonly page: PageService,
    private readonly modalController: ModalController,
    private readonly searchService: SearchService,
    private readonly host: ElementRef<HTMLElement>,
  ) {
    // The first value is the last search of a former list, whose text no longer stands in any search bar.
    searchService.onSearchMarket
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe((request) => this.search(request));
    userService.currentUser$.pipe(skip(1), takeUntilDestroyed()).subscribe(() => this.checkPlace());

    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.pages.isOld()) void this.pages.renew();
      });

    effect(() => {
      if (this.question()) void untracked(() => this.loadMarkets());
    });
    effect(() => {
      if (this.isOfAnotherCity()) this.chosenCategoryId.set(null);
    });
    effect(() => {
      if (!this.comesWithAddress() || this.pages.loading()) return;
      this.comesWithAddress.set(false);
      void untracked(() => this.openStoreOfNewAddress());
    });
  }

  ngOnInit(): void {
    this.visitService.end();
  }

  ngOnDestroy(): void {
    // A partner's search also reached the list of the search page, which lives on.
    if (this.modalC2C()) this.searchService.performMarketSearch('');
  }

  /** For a host that comes back into view: the address may have been moved or deleted meanwhile. */
  checkPlace(): void {
    this.placeChecks.update((checks) => checks + 1);
    this.readMissingCategories();
  }

  filterByCategory(categoryId: string): void {
    this.ask('', categoryId);
    this.clearSearch.emit('');
  }

  protected async doRefresh(refresher: IonRefresher): Promise<void> {
    this.readMissingCategories();
    await this.loadMarkets();
    await refresher.complete();
  }

  protected async showMarketInfo(market: ListedMarket): Promise<void> {
    const { MarketInfoModal } = await import('../market-info/market-info.modal');
    await MarketInfoModal.open(this.modalController, market);
  }

  protected async chooseMarket(market: ListedMarket): Promise<void> {
    if (market.disabled) return this.showClosed(market);
    const toSell = this.salesProgramme();
    const outcome = await this.openMarket.open(market, {
      questions: ['address', 'customer'],
      answers: { toSell },
      parameters: { selectedCategory: this.selectedCategoryId(), modalC2C: this.modalC2C() },
    });
    if (outcome !== 'cancelled' && toSell) this.closeModalDover.emit(true);
  }

  protected async tryAgain(): Promise<void> {
    if (this.question()) await this.loadMarkets();
    else if (this.location()) this.categoriesRead.reload();
    else this.checkPlace();
  }

  /** Without them, stores of all categories are listed, so nothing on the page offers another try. */
  private readMissingCategories(): void {
    if (!this.placeCategories()) this.categoriesRead.reload();
  }

  private salesProgramme(): Answers['toSell'] {
    if (this.modalC2C()) return 'partner';
    return this.dover() ? 'electronics' : undefined;
  }

  private async showClosed(market: ListedMarket): Promise<void> {
    const { ClosedMarketModal } = await import('../closed-market/closed-market.modal');
    await ClosedMarketModal.open(this.modalController, market);
  }

  private search({ searchString, changeLocation, performSearch }: SearchRequest): void {
    const staysEmpty = !searchString && !this.searchTerm();
    const isAskedFor = performSearch && !changeLocation;
    if (staysEmpty && !isAskedFor) return;
    this.ask(searchString);
    // A partner's list takes its text back when it closes. That is no search, and ends no visit to the store he chose.
    if (performSearch) this.visitService.end();
  }

  private ask(text: string, categoryId = this.chosenCategoryId()): void {
    const former = this.question();
    this.term.set(text);
    this.chosenCategoryId.set(categoryId);
    // Another question is read as soon as it stands. The same one is read again.
    if (this.question() === former) void this.loadMarkets();
  }

  private async loadMarkets(): Promise<void> {
    const question = this.question();
    if (!question) return;
    if (await this.pages.first(question)) this.marketPlace.findPhone();
  }

  private async openStoreOfNewAddress(): Promise<void> {
    const marketId = this.marketId();
    if (marketId === undefined) return;
    const listed = this.pages.items().find(({ id }) => String(id) === String(marketId));
    const read = () => this.marketService.getMarketDetail(marketId);
    const market = listed ?? (await this.loading.during(read, 'Carregando...').catch(logFailure('Store')));
    // While the store was read, a push message may have opened another page.
    if (market && isOnScreen(this.host.nativeElement)) await this.chooseMarket(market);
  }
}
