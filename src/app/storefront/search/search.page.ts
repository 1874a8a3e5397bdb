import { Component, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import type { ViewDidEnter, ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { skip } from 'rxjs';
import { settings } from '../../../settings/settings';
import { KeyboardService } from '../../device/keyboard.service';
import { StatusBarService } from '../../device/status-bar.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { MapLocationSelectComponent } from '../../location/map-location-select.component';
import { CampaignPricesService } from '../../markets/campaign-prices.service';
import { TabBarService } from '../../shell/core/tab-bar.service';
import { HeaderComponent } from '../../shell/header/header.component';
import { MarketListComponent } from '../../markets/market-list/market-list.component';
import { SearchService } from '../../markets/search.service';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';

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
  ],
  templateUrl: './search.page.html',
})
export class SearchPage implements ViewWillEnter, ViewDidEnter, ViewDidLeave {
  protected readonly tabs = tabs;
  protected readonly selectedTab = signal<Tab>('establishments');
  protected readonly text = signal('');
  protected readonly addressAdded = signal('false');
  protected readonly marketId = signal<string | undefined>(undefined);
  private locationChanged = false;

  constructor(
    private readonly route: ActivatedRoute,
    private readonly router: Router,
    private readonly searchService: SearchService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly keyboard: KeyboardService,
    private readonly tabBar: TabBarService,
    statusBar: StatusBarService,
    locations: CurrentLocationService,
  ) {
    statusBar.setBackground(settings.color);
    locations.locationChange.pipe(takeUntilDestroyed()).subscribe(() => (this.locationChanged = true));
    // The list also hears other searches: the bar tells what it shows.
    searchService.onSearchMarket.pipe(skip(1), takeUntilDestroyed()).subscribe(({ searchString }) => {
      if (this.selectedTab() === 'establishments') this.text.set(searchString);
    });
  }

  ionViewWillEnter(): void {
    void this.campaignPrices.removeStorageCampaignProducts();
  }

  ionViewDidEnter(): void {
    this.tabBar.show();
    const { queryParamMap } = this.route.snapshot;
    if (queryParamMap.get('searchType') === 'menuSearch') {
      this.selectedTab.set('products');
      this.text.set(queryParamMap.get('searchString') ?? '');
    }
    if (!queryParamMap.has('addressAdded')) return;
    this.marketId.set(queryParamMap.get('marketId') ?? undefined);
    this.addressAdded.set(queryParamMap.get('addressAdded') ?? 'false');
    // Told once: the way back from a store leads here again, and the store mustn't ask once more.
    void this.router.navigate([], { replaceUrl: true });
  }

  ionViewDidLeave(): void {
    this.addressAdded.set('false');
  }

  protected changeTab(tab: Tab): void {
    if (tab === this.selectedTab()) return;
    this.selectedTab.set(tab);
    this.text.set('');
  }

  protected onCancelSearch(): void {
    this.text.set('');
    this.searchProduct();
  }

  /** The first search, and each one after the phone's place changed, tells so. */
  protected searchProduct(): void {
    this.keyboard.hide();
    const changeLocation = this.locationChanged;
    this.locationChanged = false;
    if (this.selectedTab() === 'establishments') {
      this.searchService.performMarketSearch(this.text(), changeLocation, true);
    } else {
      this.searchService.performProductSearch(this.text(), changeLocation, true);
    }
  }
}
