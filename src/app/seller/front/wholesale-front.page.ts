import { Component, computed, effect, signal, untracked, viewChild } from '@angular/core';
import { ActivatedRoute, Router, type UrlTree } from '@angular/router';
import type { ViewDidEnter, ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { documentDigits, documentOf } from '../../account/document-of';
import { UserService } from '../../account/user.service';
import { FixedCartWidgetComponent } from '../../cart/fixed-cart-widget.component';
import { PageStoreService } from '../../device/page-store.service';
import { VisitService } from '../../markets/visit.service';
import { HomePageBannerService } from '../../markets/home-page-banner.service';
import type { Brand } from '../brand.model';
import { CampaignUserService } from '../../products/campaign-user.service';
import { ProductListItemService } from '../../products/product-list-item.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { PoupModal } from '../../shell/widgets/poup.modal';
import { FrontAwaitedComponent } from '../../storefront/front-awaited.component';
import { ProductListComponent } from '../../storefront/product-list/product-list.component';
import { SelectionsBannerComponent } from '../../storefront/selections-banner/selections-banner.component';
import { StoreNameComponent } from '../../storefront/store-name.component';
import { StoreSearchComponent } from '../../storefront/store-search/store-search.component';
import { StoreOfPage } from '../../storefront/store-of-page';
import { FilterBrandIndustryComponent } from '../brands/filter-brand-industry.component';
import { brandOf } from '../brands/makers';
import { ListDiscountComponent } from '../discounts/list-discount.component';
import { servedCustomer } from '../served-customer';
import { WholesaleCustomerComponent } from './wholesale-customer.component';

/** The front of a distribution centre. Each of its blocks reads its own data for the chosen customer. */
@Component({
  selector: 'app-market-detail-force-of-sales',
  imports: [
    BackArrowComponent,
    FilterBrandIndustryComponent,
    FixedCartWidgetComponent,
    FrontAwaitedComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    ListDiscountComponent,
    ProductListComponent,
    SelectionsBannerComponent,
    StoreNameComponent,
    StoreSearchComponent,
    WholesaleCustomerComponent,
  ],
  providers: [StoreOfPage],
  templateUrl: './wholesale-front.page.html',
  styleUrl: '../../storefront/market-detail/market-detail.page.scss',
})
export class WholesaleFrontPage implements ViewWillEnter, ViewDidEnter, ViewWillLeave {
  private readonly address = this.route.snapshot;
  private readonly id = this.address.paramMap.get('id') ?? '';
  protected readonly selectedCategoryID =
    this.address.paramMap.get('selectedCategory') ?? this.address.queryParamMap.get('selectedCategory');
  protected readonly searchTerm = this.address.queryParamMap.get('search') ?? '';
  /** Handed on in the address of the results, where nothing reads it. */
  protected readonly productFromUrl = this.address.queryParamMap.get('productid');

  protected readonly customer = servedCustomer();
  protected readonly isSeller = computed(() => this.visits.buyer().isSeller);
  protected readonly search = viewChild(StoreSearchComponent);
  protected readonly banner = viewChild(SelectionsBannerComponent);

  private readonly brands = viewChild(FilterBrandIndustryComponent);
  private readonly discounts = viewChild(ListDiscountComponent);
  /** A brand that is to be opened as soon as the strip of brands is there. */
  private readonly brandModal = signal<Brand | undefined>(undefined);
  private isOnTop = false;
  private entries = 0;
  private wayOut = '/tabs/menu';

  constructor(
    protected readonly store: StoreOfPage,
    private readonly route: ActivatedRoute,
    private readonly router: Router,
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly banners: HomePageBannerService,
    private readonly campaignUserService: CampaignUserService,
    private readonly productListItemService: ProductListItemService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    pageStore: PageStoreService,
  ) {
    store.start(this.id, 'market-detail-forca-de-vendas');
    // After an order, the success page leads back to this category.
    if (this.selectedCategoryID) pageStore.set('selectedCategoryID', this.selectedCategoryID);
    effect(() => this.reopenBrand());
  }

  ionViewWillEnter(): void {
    this.isOnTop = true;
    this.store.enter();
    this.productListItemService.deselect();
    if (this.entries > 0) {
      this.brands()?.readAgain();
      this.discounts()?.readAgain();
    }
    this.getProductCustomerVendaro().catch(logFailure('Loyalty offers'));
    // With the profile, the phone learns whether the account is a company's by now.
    this.userService.getProfile().catch(logFailure('Profile'));
  }

  ionViewDidEnter(): void {
    this.entries++;
    const former = this.router.lastSuccessfulNavigation()?.previousNavigation?.finalUrl;
    this.noteWayOut(former?.toString() ?? '');
    const brand = this.brandToReopen(former);
    if (brand) this.brandModal.set(brand);
    else this.poupHome().catch(logFailure('Pop-ups'));
  }

  ionViewWillLeave(): void {
    this.isOnTop = false;
    this.search()?.disabledAutocomplete();
  }

  /** Ends the sale and leaves the store. Going back in the history could lead to the front of a former sale. */
  protected async openMenu(): Promise<void> {
    this.search()?.searchOnCancel();
    this.visits.end();
    await this.navController.navigateBack(this.wayOut);
  }

  /** The store is left for the page from which it was entered. Pages of the store in between don't count. */
  private noteWayOut(formerPage: string): void {
    if (formerPage.startsWith('/tabs/market/')) return;
    this.wayOut = formerPage.startsWith('/tabs/orders') ? formerPage : '/tabs/menu';
  }

  /** The brand in which the salesperson found the product whose page he has just left. */
  private brandToReopen(former?: UrlTree): Brand | undefined {
    // This page's own address names its brand for good, but it is meant for the first entry only.
    const own = this.entries === 1 ? this.address.paramMap.get('brandModal') : null;
    return brandOf(own ?? former?.queryParamMap.get('brandModal'));
  }

  private reopenBrand(): void {
    const brand = this.brandModal();
    const strip = this.brands();
    if (!brand || !strip) return;
    this.brandModal.set(undefined);
    void untracked(() => strip.openBrandDetail({ brand }));
  }

  /** Tells the campaign server of the visit. The offers that it answers aren't shown at a distribution centre. */
  private async getProductCustomerVendaro(): Promise<void> {
    const market = this.store.market();
    const document = documentOf(await this.userService.getCurrentUser());
    if (!market || !document) return;
    await this.campaignUserService.getCampaignItemList({
      market_id: market.external_code,
      client_id: documentDigits(document),
      online_market: true,
    });
  }

  /** Shows the store's advertising, unless the customer has opened something or left the page meanwhile. */
  private async poupHome(): Promise<void> {
    const entry = this.entries;
    const popups = await this.banners.getPoupMarket(this.id);
    const withPictures = popups.filter(({ popup_items }) => popup_items.length > 0);
    const coveringModal = await this.modalController.getTop();
    const isSameVisit = this.isOnTop && entry === this.entries;
    if (withPictures.length > 0 && !coveringModal && isSameVisit) {
      await PoupModal.open(this.modalController, withPictures);
    }
  }
}
