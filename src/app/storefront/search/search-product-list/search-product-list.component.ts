import { Component, computed, ElementRef, input, linkedSignal, resource } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { filter, map, merge, skip, startWith } from 'rxjs';
import { never } from '../../../device/never';
import { returnsTo } from '../../../device/page-entries';
import { CurrentLocationService } from '../../../location/current-location.service';
import type { Location } from '../../../location/location.model';
import { MarketPlaceService } from '../../../markets/market-place.service';
import { OpenMarketService } from '../../../markets/open-market.service';
import { SearchService } from '../../../markets/search.service';
import { UnservedPlaceComponent } from '../../../markets/unserved-place.component';
import { withDistance } from '../../../markets/with-distance';
import type { MarketWithProducts } from '../../../products/product.model';
import { ProductService, UnservedPlaceError } from '../../../products/product.service';
import { AlertsService } from '../../../shell/core/alerts.service';
import { isOld } from '../../../shell/core/is-old';
import { ModalController } from '../../../shell/core/modal-controller';
import { lastValueOf } from '../../../shell/core/read-value';
import { waitedFor } from '../../../shell/core/waited-for';
import { ButtonEmptyComponent } from '../../../shell/widgets/button-empty.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { SteadyTapsDirective } from '../../../shell/widgets/steady-taps.directive';
import { ProductTileComponent } from './product-tile.component';
import { resultBadges, sortEstablishmentsByOpeningStatus } from './store-results';

interface Question {
  text: string;
  place: Location | null;
}

/** The products that match a text, store by store, in the city of the market location. */
@Component({
  selector: 'search-product-list',
  imports: [
    ButtonEmptyComponent,
    LoadFailedComponent,
    ProductTileComponent,
    SteadyTapsDirective,
    UnservedPlaceComponent,
  ],
  templateUrl: './search-product-list.component.html',
  styleUrl: './search-product-list.component.scss',
})
export class SearchProductListComponent {
  /** A search that is due waits until its page is seen. */
  readonly performSearch = input(true);

  /** The search that is wanted: of the last text at first, then of each new one, and again at each new place. */
  private readonly due = toSignal(
    merge(
      this.searchService.onSearchProduct.pipe(
        skip(1),
        filter(({ searchString, performSearch }) => !!searchString && !!performSearch),
      ),
      this.locations.marketLocationChange.pipe(
        skip(1),
        filter((change) => change?.newLocation !== change?.oldLocation),
      ),
    ).pipe(
      startWith(null),
      map(() => ({
        text: this.searchService.productSearchString,
        place: this.locations.marketCurrentLocation,
      })),
    ),
  );
  private readonly question = linkedSignal<Question | undefined, Question | undefined>({
    source: () => (this.performSearch() ? this.due() : undefined),
    computation: (due, asked) => due ?? asked?.value,
  });
  protected readonly search = resource({
    params: this.question,
    loader: ({ params, abortSignal }) => this.searchProducts(params, abortSignal),
  });
  protected readonly isUnserved = computed(() => this.search.error() instanceof UnservedPlaceError);
  /** The last results, which stay when the next search fails. */
  protected readonly productsPerMarketData = lastValueOf(this.search);
  /** Results stay on the screen while they are only renewed. */
  protected readonly searching = computed(
    () => this.search.isLoading() && !(this.search.hasValue() && this.search.status() === 'reloading'),
  );
  protected readonly storeIds = computed(() =>
    this.searching() ? undefined : this.productsPerMarketData()?.map(({ id }) => id),
  );
  protected readonly badgesOf = resultBadges;
  private readAt = 0;

  constructor(
    private readonly searchService: SearchService,
    private readonly locations: CurrentLocationService,
    private readonly productService: ProductService,
    private readonly openMarket: OpenMarketService,
    private readonly alertsService: AlertsService,
    private readonly modalController: ModalController,
    private readonly marketPlace: MarketPlaceService,
    host: ElementRef<HTMLElement>,
  ) {
    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.search.hasValue() && isOld(this.readAt)) this.search.reload();
      });
  }

  protected async navigateToMarket(market: MarketWithProducts): Promise<void> {
    await this.openMarket.open(market);
  }

  protected async openToMarket(market: MarketWithProducts): Promise<void> {
    const { ClosedMarketModal } = await import('../../../markets/closed-market/closed-market.modal');
    await ClosedMarketModal.open(this.modalController, market);
  }

  private async searchProducts(
    { text, place }: Question,
    replaced: AbortSignal,
  ): Promise<MarketWithProducts[]> {
    try {
      if (!place) return await this.findPlace();
      const stores = await waitedFor(this.productService.getProductsForMarket(text, place));
      this.readAt = Date.now();
      return sortEstablishmentsByOpeningStatus(stores.map((store) => withDistance(store, place)));
    } catch (reason) {
      if (!replaced.aborted && !(reason instanceof UnservedPlaceError)) {
        void this.alertsService.showToast(
          'Ops! Houve um erro ao buscar um produto. Tente novamente em alguns minutos.',
        );
      }
      throw reason;
    }
  }

  /** Finds out where the customer is. That changes `due`, so the search is made anew, and this one never answers. */
  private async findPlace(): Promise<never> {
    await waitedFor(this.marketPlace.settle());
    if (!this.locations.marketCurrentLocation) throw new Error('No place is known');
    return never();
  }
}
