import { Component, computed, ElementRef, resource, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { documentDigits, documentOf } from '../../account/document-of';
import { UserService } from '../../account/user.service';
import { FixedCartWidgetComponent } from '../../cart/fixed-cart-widget.component';
import { returnsTo } from '../../device/page-entries';
import { PageStoreService } from '../../device/page-store.service';
import { VisitService } from '../../markets/visit.service';
import { CampaignUserService } from '../../products/campaign-user.service';
import { ProductListItemService } from '../../products/product-list-item.service';
import { logFailure } from '../../shell/core/log-failure';
import { sameValues } from '../../shell/core/same-values';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { CategorySelectComponent } from '../category-select/category-select.component';
import { FrontAwaitedComponent } from '../front-awaited.component';
import { ProductListComponent } from '../product-list/product-list.component';
import { SelectionsBannerComponent } from '../selections-banner/selections-banner.component';
import { StoreNameComponent } from '../store-name.component';
import { StoreSearchComponent } from '../store-search/store-search.component';
import { StoreOfPage } from '../store-of-page';
import { CustomerBoxComponent } from './customer-box.component';

/** The front of a store. Each part reads what it shows by itself, so that no request waits for another. */
@Component({
  selector: 'orvo-market-detail',
  imports: [
    BackArrowComponent,
    CategorySelectComponent,
    CustomerBoxComponent,
    FixedCartWidgetComponent,
    FrontAwaitedComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    ProductListComponent,
    SelectionsBannerComponent,
    StoreNameComponent,
    StoreSearchComponent,
  ],
  providers: [StoreOfPage],
  templateUrl: './market-detail.page.html',
  styleUrl: './market-detail.page.scss',
})
export class MarketDetailPage implements ViewWillEnter, ViewWillLeave {
  private readonly address = this.route.snapshot;
  private readonly chosenCategory =
    this.address.paramMap.get('selectedCategory') ?? this.address.queryParamMap.get('selectedCategory');
  protected readonly searchTerm = this.address.queryParamMap.get('search') ?? '';
  /** Handed on in the address of the results, where nothing reads it. */
  protected readonly productFromUrl = this.address.queryParamMap.get('productid');

  protected readonly selectedCategoryID = computed(
    () => this.store.market()?.category_id || this.chosenCategory,
  );
  protected readonly vendaAvulsa = computed(() => this.visits.buyer().singleSale);
  /** Taken from the text: `Date` would read a day without a time as UTC, which in Brazil is the day before. */
  protected readonly deliveryDay = computed(() => {
    const day = /^\d{4}-(\d\d)-(\d\d)/.exec(this.store.known()?.delivery_day?.date ?? '');
    return day ? `${day[2]}/${day[1]}` : '';
  });
  /** Loyalty offers are the user's own, whomever he buys for. */
  protected readonly vendaroProducts = resource({
    params: computed(
      () => {
        const market = this.store.market();
        const document = documentOf(this.visits.buyer().user);
        if (!market || !document) return undefined;
        return { market_id: market.external_code, client_id: documentDigits(document), market: market.id };
      },
      { equal: sameValues },
    ),
    loader: ({ params }) =>
      this.campaignUserService
        .getCampaignItemList({ ...params, online_market: true })
        .catch(logFailure('Loyalty offers')),
  });
  protected readonly search = viewChild(StoreSearchComponent);
  protected readonly banner = viewChild(SelectionsBannerComponent);

  constructor(
    protected readonly store: StoreOfPage,
    private readonly route: ActivatedRoute,
    private readonly visits: VisitService,
    private readonly campaignUserService: CampaignUserService,
    private readonly navController: NavController,
    userService: UserService,
    productListItemService: ProductListItemService,
    pageStore: PageStoreService,
    host: ElementRef<HTMLElement>,
  ) {
    store.start(this.address.paramMap.get('id'), 'market-detail');
    productListItemService.deselect();
    // The page of a placed order leads back here with this category.
    if (this.chosenCategory) pageStore.set('selectedCategoryID', this.chosenCategory);
    // First the store as the server knows it by now, then the profile, by which the phone knows a company's account.
    // The products wait for neither.
    store
      .complete()
      .then(() => userService.getProfile())
      .catch(logFailure('Profile'));
    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void store.renew());
  }

  ionViewWillEnter(): void {
    this.store.enter();
  }

  ionViewWillLeave(): void {
    this.search()?.disabledAutocomplete();
  }

  /** Leaves the store. That ends the visit, and with it a salesperson's choice of a customer. */
  protected async openMenu(): Promise<void> {
    const category = this.selectedCategoryID();
    const stores = category ? ['/tabs/market/category', category] : '/tabs/market';
    this.search()?.searchOnCancel();
    this.visits.end();
    await this.navController.navigateBack(
      this.route.snapshot.paramMap.get('backHome') ? '/tabs/menu' : stores,
    );
  }
}
