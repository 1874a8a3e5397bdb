import { Component, computed, linkedSignal, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import type { ViewDidEnter, ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { filter, pairwise } from 'rxjs';
import { KeyboardService } from '../../device/keyboard.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { MapLocationSelectComponent } from '../../location/map-location-select.component';
import { MarketListComponent } from '../../markets/market-list/market-list.component';
import { SearchService } from '../../markets/search.service';
import { VisitService } from '../../markets/visit.service';
import { HeaderComponent } from '../../shell/header/header.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { SearchProductListComponent } from './search-product-list/search-product-list.component';

const tabs = [
  { id: 'establishments', name: 'Estabelecimentos' },
  { id: 'products', name: 'Produtos' },
] as const;
type Tab = (typeof tabs)[number]['id'];

/** Finds stores, and products in all stores of a city. The list of the chosen tab runs what is typed here. */
@Component({
  selector: 'vendaro-search',
  imports: [
    HeaderComponent,
    IonContent,
    SearchBarComponent,
    IonToolbar,
    MapLocationSelectComponent,
    MarketListComponent,
    SearchProductListComponent,
  ],
  templateUrl: './search.page.html',
})
export class SearchPage implements ViewWillEnter, ViewDidEnter, ViewDidLeave {
  protected readonly tabs = tabs;
  protected readonly selectedTab = signal<Tab>('establishments');
  protected readonly addressAdded = signal('false');
  protected readonly marketId = signal<string | undefined>(undefined);
  protected readonly inView = signal(false);
  private readonly list = viewChild(MarketListComponent);
  private readonly content = viewChild.required(IonContent);
  /** The text whose results the chosen tab shows. */
  private readonly searched = computed(() =>
    this.selectedTab() === 'products'
      ? this.searchService.productSearchString
      : (this.list()?.searchTerm() ?? ''),
  );
  protected readonly text = linkedSignal(this.searched);
  private locationChanged = false;
  private wasLeft = false;

  constructor(
    private readonly route: ActivatedRoute,
    private readonly router: Router,
    private readonly searchService: SearchService,
    private readonly visits: VisitService,
    private readonly keyboard: KeyboardService,
    locations: CurrentLocationService,
  ) {
    locations.locationChange.pipe(takeUntilDestroyed()).subscribe(() => (this.locationChanged = true));
    router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        pairwise(),
        takeUntilDestroyed(),
      )
      .subscribe(([from, to]) => {
        if (from.urlAfterRedirects === '/tabs/menu') this.showCategoryOf(to.urlAfterRedirects);
      });
  }

  ionViewWillEnter(): void {
    this.visits.end();
    if (this.wasLeft) this.list()?.checkPlace();
  }

  ionViewDidEnter(): void {
    const { queryParamMap } = this.route.snapshot;
    if (queryParamMap.get('searchType') === 'menuSearch') {
      this.selectedTab.set('products');
      const addressed = queryParamMap.get('searchString');
      // After signing in or a reload, only the address knows of the search.
      if (addressed && !this.searched()) {
        this.text.set(addressed);
        this.searchProduct();
      }
    }
    // What was typed before the customer left may never have been searched.
    if (this.wasLeft) this.text.set(this.searched());
    this.inView.set(true);
    if (!queryParamMap.has('addressAdded')) return;
    this.marketId.set(queryParamMap.get('marketId') ?? undefined);
    this.addressAdded.set(queryParamMap.get('addressAdded') ?? 'false');
    // The list leads on into that store. Whoever comes back from it mustn't be led there again.
    void this.router.navigate([], { replaceUrl: true });
  }

  ionViewDidLeave(): void {
    this.wasLeft = true;
    this.inView.set(false);
    this.addressAdded.set('false');
  }

  protected changeTab(tab: Tab): void {
    this.selectedTab.set(tab);
    // A text that was typed for the other tab and never searched says nothing of this one's results.
    this.text.set(this.searched());
  }

  protected onCancelSearch(): void {
    this.text.set('');
    this.searchProduct();
  }

  /** Tells the lists, too, whether the phone's place is another one than at the last search. */
  protected searchProduct(): void {
    this.keyboard.hide();
    const changeLocation = this.locationChanged;
    this.locationChanged = false;
    if (this.selectedTab() === 'establishments') {
      this.searchService.performMarketSearch(this.text(), changeLocation, true);
    } else {
      this.searchService.performProductSearch(this.text(), changeLocation, true);
      void this.content().scrollToTop();
    }
  }

  /** Ionic keeps the page of a kind of store. When that kind is tapped on the home tab again, the page starts anew. */
  private showCategoryOf(url: string): void {
    const categoryId = this.route.snapshot.paramMap.get('categoryid');
    if (!categoryId || url !== `/tabs/market/category/${categoryId}`) return;
    this.changeTab('establishments');
    this.list()?.filterByCategory(categoryId);
  }
}
