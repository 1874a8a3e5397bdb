import { Component, computed, effect, signal, untracked, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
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
import type { Brand } from '../../markets/market.model';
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

/** The front of a distribution centre. Each block follows the customer by itself, and fails by itself. */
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
  protected readonly productFromUrl = this.address.queryParamMap.get('productid');

  protected readonly customer = servedCustomer();
  protected readonly isSeller = computed(() => this.visits.buyer().isSeller);
  protected readonly search = viewChild(StoreSearchComponent);
  protected readonly banner = viewChild(SelectionsBannerComponent);

  private readonly brands = viewChild(FilterBrandIndustryComponent);
  private readonly discounts = viewChild(ListDiscountComponent);
  private readonly onTop = signal(false);
  /** Opened again as soon as the strip of brands is there. */
  private readonly brandModal = signal<Brand | undefined>(undefined);
  private entries = 0;
  private wayBack = '/tabs/menu';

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
    // The page of a placed order leads back here with it.
    if (this.selectedCategoryID) pageStore.set('selectedCategoryID', this.selectedCategoryID);
    effect(() => this.reopenBrand());
  }

  ionViewWillEnter(): void {
    this.onTop.set(true);
    this.store.enter();
    this.productListItemService.deselect();
    if (this.entries > 0) {
      this.brands()?.readAgain();
      this.discounts()?.readAgain();
    }
    this.getProductCustomerVendaro().catch(logFailure('Loyalty offers'));
    // The profile tells the phone whether the account is a company's by now.
    this.userService.getProfile().catch(logFailure('Profile'));
  }

  ionViewDidEnter(): void {
    const former = this.router.lastSuccessfulNavigation()?.previousNavigation?.finalUrl;
    const formerPage = former?.toString() ?? '';
    if (!formerPage.startsWith('/tabs/market/')) {
      this.wayBack = formerPage.startsWith('/tabs/orders') ? formerPage : '/tabs/menu';
    }
    // The address keeps its brand, also on the way back from the cart: later it is the product's page that tells.
    const fromAddress = this.entries++ === 0 ? this.address.paramMap.get('brandModal') : null;
    const brand = brandOf(fromAddress ?? former?.queryParamMap.get('brandModal'));
    if (brand) this.brandModal.set(brand);
    else this.poupHome().catch(logFailure('Pop-ups'));
  }

  ionViewWillLeave(): void {
    this.onTop.set(false);
    this.search()?.disabledAutocomplete();
  }

  /** Ends the sale. The history may hold fronts of former sales, so it is not the history that leads out. */
  protected async openMenu(): Promise<void> {
    this.search()?.searchOnCancel();
    this.visits.end();
    await this.navController.navigateBack(this.wayBack);
  }

  private reopenBrand(): void {
    const brand = this.brandModal();
    const strip = this.brands();
    if (!brand || !strip) return;
    this.brandModal.set(undefined);
    void untracked(() => strip.openBrandDetail({ brand }));
  }

  /** The campaign server hears of each visit of the user's; a centre shows none of his offers. */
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

  /** Advertising that comes late interrupts nothing. */
  private async poupHome(): Promise<void> {
    const entry = this.entries;
    const poup = (await this.banners.getPoupMarket(this.id)).filter(({ popup_items }) => popup_items.length);
    const isFree = !(await this.modalController.getTop()) && this.onTop() && entry === this.entries;
    if (isFree && poup.length > 0) await PoupModal.open(this.modalController, poup);
  }
}
