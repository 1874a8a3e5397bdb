import { Component, computed, ElementRef, injectAsync, input } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import {
  catchError,
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  filter,
  from,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
  take,
} from 'rxjs';
import { isOnScreen } from '../../device/page-entries';
import { PageService } from '../../device/page.service';
import { AddressService } from '../../location/address.service';
import { CurrentLocationService } from '../../location/current-location.service';
import type { Address, Location } from '../../location/location.model';
import type { MarketCategories, MarketCategory } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { OpenMarketService } from '../../markets/open-market.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HomeBannersComponent } from './home-banners.component';

const largeCards = 3;

/** The kinds of store in the city for which stores are listed, and below them what is advertised. */
@Component({
  selector: 'app-category-list-home',
  imports: [HomeBannersComponent],
  templateUrl: './category-list-home.component.html',
  styleUrl: './category-list-home.component.scss',
})
export class CategoryListHomeComponent {
  /** The favourite store can't be read, so no kinds are on their way: their placeholders stop shimmering. */
  readonly atRest = input(false);
  /** The customer's addresses are read, as far as he has any. */
  readonly addressesRead = input(false);
  private readonly addressesRead$ = toObservable(this.addressesRead);
  private readonly categories = toSignal(this.marketService.marketCategories$, { requireSync: true });
  /** True also before anybody asks for the categories: they follow as soon as the favourite store is known. */
  protected readonly loading = computed(() => this.categories()?.loading ?? true);
  private readonly list = computed(() => this.categories()?.market ?? []);
  protected readonly main = computed(() => this.list().slice(0, largeCards));
  protected readonly further = computed(() => this.list().slice(largeCards));
  /** What is advertised comes last. */
  protected readonly bannersDue = toSignal(
    toObservable(computed(() => !this.loading() || this.atRest())).pipe(
      filter(Boolean),
      take(1),
      switchMap(() => this.page.idle()),
      map(() => true),
    ),
  );

  private readonly marketPlace = injectAsync(() =>
    import('../../markets/market-place.service').then((m) => m.MarketPlaceService),
  );

  constructor(
    private readonly marketService: MarketService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly addressService: AddressService,
    private readonly openMarketService: OpenMarketService,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly loadingService: LoadingService,
    private readonly toast: ToastService,
    private readonly page: PageService,
    private readonly host: ElementRef<HTMLElement>,
  ) {
    // The kinds of store come with each reading of the customer's favourite store.
    marketService.favoriteMarket$
      .pipe(
        switchMap((favorite) => (favorite ? this.cityOfStores(favorite.city_code) : EMPTY)),
        switchMap((cityCode) => this.getCityCategories(cityCode)),
        takeUntilDestroyed(),
      )
      .subscribe((categories) => this.publish(categories));
  }

  /** A kind of store leads to its stores, or at once into the only one. */
  protected async goToCategoryOrStore({ category_id, market }: MarketCategory): Promise<void> {
    if (!market) {
      await this.navController.navigateForward(`/tabs/market/category/${category_id}`);
      return;
    }
    const isHere = pageOfTap(this.router);
    const ask = () => this.marketService.getMarketDetail(market.id);
    const store = await this.loadingService
      .during(ask, 'Carregando informações...')
      .catch(logFailure('Store of a category'));
    if (!store) return this.toast.customToast('errorToast', somethingWentWrong);
    if (!isHere()) return;
    const parameters = { selectedCategory: category_id, modalC2C: false, backHome: true };
    await this.openMarketService.open(store, { parameters });
  }

  /**
   * The city whose kinds of store are shown: the one for which the app lists stores, so that no kind leads to an empty
   * list. Until that city is known, it is the favourite store's; so it is at a place without stores, where the list
   * leads on to another place.
   */
  private cityOfStores(favoriteCity: string): Observable<string> {
    const places = [
      this.currentLocationService.marketLocationChange,
      this.addressService.currentAddressList,
      this.addressesRead$,
    ] as const;
    return combineLatest(places).pipe(
      // While another page shows, the list of stores publishes the kinds. The next visit here reads them again.
      filter(() => isOnScreen(this.host.nativeElement)),
      // Kinds that the phone knew from the start belong to the city that the addresses will most likely tell.
      filter(([change, , areRead]) => !!change || areRead || !this.marketService.cityOfCategories),
      switchMap(async ([change, addresses]) => {
        const place = await this.placeOfStores(addresses, change?.newLocation);
        const cityCode = place && (await this.cityCodeOf(place).catch(logFailure('City of the stores')));
        return cityCode ?? favoriteCity;
      }),
      distinctUntilChanged(),
    );
  }

  private async placeOfStores(addresses: Address[], settled?: Location): Promise<Location | undefined> {
    if (!settled) return addresses.find((address) => address.default);
    return (await this.marketPlace()).placeAfter(settled, addresses);
  }

  private async cityCodeOf(place: Location): Promise<string | undefined> {
    const marketPlace = await this.marketPlace();
    return (await marketPlace.cityOf(place))?.code;
  }

  private getCityCategories(cityCode: string): Observable<MarketCategories> {
    const categories = from(waitedFor(this.marketService.getCityCategories(cityCode))).pipe(
      map((market) => ({ loading: false, market, cityCode })),
    );
    // The cards of this city are on the page already: they stay while it is read again, and when that fails.
    if (cityCode === this.marketService.cityOfCategories) return categories.pipe(catchError(() => EMPTY));
    return categories.pipe(
      startWith({ loading: true, market: [] }),
      catchError(() => of({ loading: false, market: [] })),
    );
  }

  private publish(categories: MarketCategories): void {
    this.marketService.setMarketCategories(categories);
    // The next start knows nothing of a place that the customer has only looked at.
    const settled = this.currentLocationService.marketCurrentLocation;
    const isOfStart = !settled || ('default' in settled && settled.default);
    if (isOfStart && categories.cityCode) this.marketService.keepCategories(categories);
  }
}
