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
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { MorePagesComponent } from '../../shell/widgets/more-pages.component';
import { PullDirective } from '../../shell/widgets/pull.directive';
import { MarketPlaceService } from '../market-place.service';
import type { ListedMarket, MarketId } from '../market.model';
import { MarketService } from '../market.service';
import { OpenMarketService } from '../open-market.service';
import { type SearchRequest, SearchService } from '../search.service';
import { VisitService } from '../visit.service';
import { MarketCardComponent } from './market-card.component';
import { MarketListReadsService, type Question } from './market-list-reads.service';

addIcons({ arrowDownOutline });

/** The stores in which partners of the programme sell. */
const partnerCategory = 'a6936988-dac9-487a-80b3-8ff85ca8d3bf';

/** The stores that serve the market location, one kind at a time; a tap enters one. */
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
  /** Lists the stores of the electronics channel, whose kind is given as `marketId`. */
  readonly dover = input(false);

  /** The host's search bar shall show this text. */
  readonly clearSearch = output<string>();
  /** The partner has left for his store. */
  readonly closeModalDover = output<boolean>();

  protected readonly pages = new PagedList(
    (question: Question, page) =>
      this.reads.page(question, page, {
        dover: this.dover(),
        notListMarket: this.notListMarket(),
        isModalDover: this.isModalDover(),
      }),
    ({ id }) => id,
  );
  protected readonly failed = computed(() => {
    if (this.question()) return this.pages.failed();
    return this.location() ? !!this.kinds.error() : !this.place.isLoading();
  });
  protected readonly isPartner = resource({
    params: toSignal(this.userService.currentUser$),
    loader: () => this.reads.isPartner(),
  });
  /** Begins like the kinds of store on the home tab. */
  protected readonly tints = [2, 6, 5, 3, 1, 4];

  /** None in the page's first moment: stores that were read ahead are there before the phone has time for them. */
  protected readonly placeholders = toSignal(from(this.page.idle().then(() => [1, 2, 3, 4, 5])), {
    initialValue: [],
  });

  /** Grows whenever the customer or his addresses may have changed. */
  private readonly visits = signal(0);
  private readonly place = resource({
    params: this.visits,
    loader: () => waitedFor(this.marketPlace.settle()),
  });
  private readonly locationChange = toSignal(this.locations.marketLocationChange, { requireSync: true });
  protected readonly location = computed(() => this.locationChange()?.newLocation ?? null);
  protected readonly isNearby = computed(() => !!this.location()?.street);

  private readonly published = toSignal(this.marketService.marketCategories$, { requireSync: true });
  /** Null where the server names none: then stores of all kinds are listed. */
  private readonly kinds = resource({
    params: () => this.location() ?? undefined,
    loader: async ({ params: location }) => {
      const kinds = this.marketPlace.readCategories(location).catch(logFailure('Kinds of store'));
      return (await waitedFor(kinds)) ?? null;
    },
  });
  private readonly ownKinds = computed(() => (this.kinds.hasValue() ? this.kinds.value() : null));
  /** The home tab's stand in until this place's own are known. */
  protected readonly categories = computed(() => this.ownKinds() ?? this.published()?.market ?? []);
  protected readonly kindsAwaited = computed(
    () => !this.kinds.hasValue() && !this.kinds.error() && !this.failed(),
  );
  private readonly addressedCategoryId = this.route.snapshot.paramMap.get('categoryid');
  private readonly chosenCategoryId = signal(this.addressedCategoryId);
  /** Another city may lack the kind that was chosen in the last one. */
  protected readonly selectedCategoryId = computed(() => {
    const chosen = this.chosenCategoryId();
    if (!chosen && this.dover()) return String(this.marketId() ?? '');
    const ids = this.categories().map(({ category_id }) => category_id);
    return chosen && [this.addressedCategoryId, ...ids].includes(chosen) ? chosen : (ids[0] ?? '');
  });

  /** Before the phone's place was known, the home tab may have offered a kind of which this city has no store. */
  private readonly isOfAnotherCity = computed(() => {
    const kinds = this.ownKinds();
    const isKnown = !kinds || kinds.some(({ category_id }) => category_id === this.chosenCategoryId());
    const isEmpty = !this.pages.loading() && !this.pages.failed() && this.pages.items().length === 0;
    return !isKnown && isEmpty && !this.searchTerm();
  });

  private readonly term = signal('');
  readonly searchTerm = this.term.asReadonly();
  /** Grows when the customer asks for the same stores again. */
  private readonly repeats = signal(0);
  /** Undefined until the place and its kinds of store are known. */
  private readonly question = computed<Question | undefined>(() => {
    const location = this.location();
    const ready = this.modalC2C() || this.selectedCategoryId() || this.kinds.hasValue();
    if (!location || !ready) return undefined;
    this.repeats();
    const categoryId = this.modalC2C() ? partnerCategory : this.selectedCategoryId();
    return { location, categoryId, text: this.searchTerm() };
  });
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
    // The last search of a former list is over: its text no longer stands in any search bar.
    searchService.onSearchMarket
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe((request) => this.search(request));
    userService.currentUser$.pipe(skip(1), takeUntilDestroyed()).subscribe(() => this.checkPlace());

    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.pages.isOld() && void this.pages.renew());

    effect(() => {
      if (this.question()) void untracked(() => this.loadMarkets());
    });
    effect(() => {
      if (this.isOfAnotherCity()) this.chosenCategoryId.set(null);
    });
    effect(() => {
      if (!this.comesWithAddress() || this.pages.loading()) return;
      this.comesWithAddress.set(false);
      void untracked(() => this.deliverToNewAddress());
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
    this.visits.update((visits) => visits + 1);
  }

  filterByCategory(categoryId: string): void {
    this.chosenCategoryId.set(categoryId);
    this.term.set('');
    this.repeats.update((repeats) => repeats + 1);
    this.clearSearch.emit('');
  }

  protected async doRefresh(refresher: IonRefresher): Promise<void> {
    await this.loadMarkets();
    await refresher.complete();
  }

  protected async showMarketInfo(market: ListedMarket): Promise<void> {
    const { MarketInfoModal } = await import('../market-info/market-info.modal');
    await MarketInfoModal.open(this.modalController, market);
  }

  protected async chooseMarket(market: ListedMarket): Promise<void> {
    if (market.disabled) return this.showClosed(market);
    const modalC2C = this.modalC2C();
    const outcome = await this.openMarket.open(market, {
      questions: ['address', 'customer'],
      answers: { toSell: modalC2C ? 'partner' : this.dover() ? 'electronics' : undefined },
      parameters: { selectedCategory: this.selectedCategoryId(), modalC2C },
    });
    if (outcome !== 'cancelled' && (modalC2C || this.dover())) this.closeModalDover.emit(true);
  }

  protected async tryAgain(): Promise<void> {
    if (this.question()) await this.loadMarkets();
    else if (this.location()) this.kinds.reload();
    else this.checkPlace();
  }

  private async showClosed(market: ListedMarket): Promise<void> {
    const { ClosedMarketModal } = await import('../closed-market/closed-market.modal');
    await ClosedMarketModal.open(this.modalController, market);
  }

  private search({ searchString, changeLocation, performSearch }: SearchRequest): void {
    const asksAgain = !changeLocation && performSearch;
    if (searchString === this.searchTerm() && !searchString && !asksAgain) return;
    this.term.set(searchString);
    this.repeats.update((repeats) => repeats + 1);
    // A chooser that closes takes its text back too, when its store has just been entered.
    if (performSearch) this.visitService.end();
  }

  private async loadMarkets(): Promise<void> {
    const question = this.question();
    if (!question) return;
    if (await this.pages.first(question)) this.marketPlace.findPhone();
  }

  private async deliverToNewAddress(): Promise<void> {
    const marketId = this.marketId();
    if (marketId === undefined) return;
    const listed = this.pages.items().find(({ id }) => String(id) === String(marketId));
    const ask = () => this.marketService.getMarketDetail(marketId);
    const market = listed ?? (await this.loading.during(ask, 'Carregando...').catch(logFailure('Store')));
    // By then another page may have opened, as that of a message.
    if (market && isOnScreen(this.host.nativeElement)) await this.chooseMarket(market);
  }
}
