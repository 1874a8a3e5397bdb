import { Component, input, linkedSignal, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { filter, map, merge, skip, startWith } from 'rxjs';
import { CurrentLocationService } from '../../../location/current-location.service';
import type { Location } from '../../../location/location.model';
import { MarketPlaceService } from '../../../markets/market-place.service';
import { OpenMarketService } from '../../../markets/open-market.service';
import { SearchService } from '../../../markets/search.service';
import { withDistance } from '../../../markets/with-distance';
import type { MarketWithProducts } from '../../../products/product.model';
import { ProductService } from '../../../products/product.service';
import { AlertsService } from '../../../shell/core/alerts.service';
import { LoadingService } from '../../../shell/core/loading.service';
import { ModalController } from '../../../shell/core/modal-controller';
import { dropped } from '../../../shell/core/personal-data.service';
import { waitedFor } from '../../../shell/core/waited-for';
import { ButtonEmptyComponent } from '../../../shell/widgets/button-empty.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { ProductTileComponent } from './product-tile.component';
import { resultBadges, sortEstablishmentsByOpeningStatus } from './store-results';

interface Question {
  text: string;
  place: Location | null;
}

/** The products that match a text, store by store, in the city of the market location. */
@Component({
  selector: 'search-product-list',
  imports: [ButtonEmptyComponent, LoadFailedComponent, ProductTileComponent],
  templateUrl: './search-product-list.component.html',
  styleUrl: './search-product-list.component.scss',
})
export class SearchProductListComponent {
  /** A search holds the screen while it runs, so one that is due waits until its page is seen. */
  readonly performSearch = input(true);

  /** The last text is searched at once, and again at each new place. */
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
  /** They stay while the next search runs, and when it fails. */
  protected readonly productsPerMarketData = linkedSignal<
    MarketWithProducts[] | undefined,
    MarketWithProducts[] | undefined
  >({
    source: () => (this.search.hasValue() ? this.search.value() : undefined),
    computation: (found, shown) => found ?? shown?.value,
  });
  protected readonly badgesOf = resultBadges;

  constructor(
    private readonly searchService: SearchService,
    private readonly locations: CurrentLocationService,
    private readonly productService: ProductService,
    private readonly openMarket: OpenMarketService,
    private readonly loading: LoadingService,
    private readonly alertsService: AlertsService,
    private readonly modalController: ModalController,
    private readonly marketPlace: MarketPlaceService,
  ) {}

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
      const ask = () => this.productService.getProductsForMarket(text, place);
      const stores = await this.loading.during(ask, 'Buscando');
      return sortEstablishmentsByOpeningStatus(stores.map((store) => withDistance(store, place)));
    } catch (reason) {
      if (!replaced.aborted) {
        void this.alertsService.showToast(
          'Ops! Houve um erro ao buscar um produto. Tente novamente em alguns minutos.',
        );
      }
      throw reason;
    }
  }

  /** The place, once it is known, makes the same search due again. */
  private async findPlace(): Promise<never> {
    await waitedFor(this.marketPlace.settle());
    if (!this.locations.marketCurrentLocation) throw new Error('No place is known');
    return dropped();
  }
}
