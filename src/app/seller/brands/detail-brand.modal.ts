/*
 * Opens a dialog on one industry and its brands, and holds which of those brands is picked. The
 * caller gives either a brand or an industry; for a brand, the owning industry is looked up first,
 * and the industry's brands are then read for the given customer. The loaded industry sets the
 * starting value of brand_id, while search and searchIndexName hold the salesperson's text and
 * sort order. The dialog closes with an action through back() and with no data through dismiss(),
 * and the opener relies on that difference.
 */
import { Component, input, linkedSignal, resource, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { SellerCustomer } from '../../account/user.model';
import { CartService } from '../../cart/cart.service';
import { FixedCartWidgetComponent } from '../../cart/fixed-cart-widget.component';
import { KeyboardService } from '../../device/keyboard.service';
import { MarketService } from '../../markets/market.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { innerRecordsOf } from '../../shell/core/records-of';
import { waitedFor } from '../../shell/core/waited-for';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NoHitsComponent } from '../../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { ListSortComponent, type SortKey } from '../../storefront/list-sort/list-sort.component';
import { ProductListComponent } from '../../storefront/product-list/product-list.component';
import type { Brand, Supplier } from '../brand.model';
import { SalesCatalogueService } from '../sales-catalogue.service';
import { MakerLogoComponent } from './maker-logo.component';
import { capitalizeFirstLetter, type ChosenMaker, shortName, makerFields } from './makers';

/** One industry, opened for itself or for one of its brands, with the products of one brand at a time. */
@Component({
  selector: 'app-modal-detail-brand',
  imports: [
    BackArrowComponent,
    FixedCartWidgetComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonSkeletonText,
    IonToolbar,
    ListSortComponent,
    LoadFailedComponent,
    MakerLogoComponent,
    NoHitsComponent,
    ProductListComponent,
    SearchBarComponent,
  ],
  templateUrl: './detail-brand.modal.html',
  styles: `
    .v-page {
      padding-block: var(--v-2);
    }
    img {
      border-radius: 50%;
      object-fit: contain;
    }
    h1 {
      font: var(--v-bold) var(--v-t-title) / var(--v-l-title) var(--v-font);
    }
    h2 {
      font: var(--v-strong) var(--v-t-body) / var(--v-l-body) var(--v-font);
    }
    .v-strip {
      gap: var(--v-1);
    }
    ion-skeleton-text {
      height: 180px;
    }
  `,
})
export class DetailBrandModal {
  readonly user = input.required<SellerCustomer>();
  readonly brand = input<Brand>();
  readonly suppliers = input<Supplier>();

  /**
   * Read once when the dialog is created, so it does not follow a later change of market. It is
   * undefined where no market is current.
   */
  protected readonly marketId = this.marketService.currentMarket?.id;
  /**
   * The customer is the one tracked parameter. The loader runs untracked, so a new brand or
   * suppliers value alone would not start another read; both have to be set before the first load,
   * as componentProps does.
   */
  protected readonly industry = resource({
    params: () => this.user(),
    loader: ({ params: user }) => waitedFor(this.readIndustry(user)),
  });
  /**
   * Starts at the industry's first brand and can be overwritten with another. When industry
   * delivers a new value, the choice falls back to the first brand again; an empty brand list
   * gives undefined.
   */
  protected readonly brand_id = linkedSignal(() => valueOf(this.industry)?.brands.at(0)?.id);
  protected readonly search = signal('');
  protected readonly searchIndexName = signal<SortKey | null>(null);

  constructor(
    private readonly marketService: MarketService,
    private readonly catalogue: SalesCatalogueService,
    private readonly modalController: ModalController,
    private readonly keyboard: KeyboardService,
    cartService: CartService,
  ) {
    // Not awaited, so the dialog does not wait for the cart, and a rejected load ends in
    // logFailure rather than as an unhandled rejection.
    cartService.cartLoad().catch(logFailure('Carts'));
  }

  /** Answers when the salesperson takes the way back, and nothing when he goes on to a product or the cart. */
  static open(
    modals: ModalController,
    user: SellerCustomer,
    maker: ChosenMaker,
  ): Promise<{ action: 'dismiss' } | undefined> {
    const htmlAttributes = { 'aria-label': 'Marcas da indústria' };
    // Spreading the maker fills the inputs of the same names, so the keys of ChosenMaker must
    // match the inputs brand and suppliers.
    return openModal(modals, {
      component: DetailBrandModal,
      componentProps: { user, ...maker },
      htmlAttributes,
    });
  }

  /**
   * 'BISCOITOS DA FAZENDA REAL' has 25 characters and becomes 'Biscoitos da fazenda...': first the
   * case is evened out, then the name is cut after 20.
   */
  protected nameOf({ name }: Brand): string {
    return shortName(capitalizeFirstLetter(name));
  }

  protected searchChange(text: string): void {
    this.keyboard.hide();
    this.search.set(text);
  }

  protected async back(): Promise<void> {
    await this.modalController.dismiss({ action: 'dismiss' });
  }

  /**
   * Passes no data, so openBrandDetail answers false and the list of all brands stays closed.
   */
  protected async dismiss(): Promise<void> {
    await this.modalController.dismiss();
  }

  /**
   * A given brand takes precedence over suppliers and costs one more request, the one for its
   * owner. With neither given, the result is undefined and nothing is requested.
   */
  private async readIndustry(user: SellerCustomer): Promise<Required<Supplier> | undefined> {
    const brand = this.brand();
    const industry = brand ? await this.readOwner(brand, user) : this.suppliers();
    // A brand that no industry owns has nothing to list, but keeps its name.
    if (!industry) return brand && { ...brand, brands: [] };
    // The id asks for a single industry, where readMakers passes null to get a list. An answer
    // without a brands key counts as an industry with no brands.
    const detail = await this.catalogue.getSuppliers(user, user.state, industry.id);
    const brands = 'brands' in detail ? detail.brands : [];
    return { ...industry, brands: innerRecordsOf<Brand>(brands, 'id', 'name', makerFields) };
  }

  /**
   * The answer holds a list of suppliers; the first record counts as the owner, and an empty list
   * gives undefined.
   */
  private async readOwner(brand: Brand, user: SellerCustomer): Promise<Supplier | undefined> {
    const { suppliers } = await this.catalogue.getDetailBrand(user, user.state, brand.id);
    return innerRecordsOf<Supplier>(suppliers, 'id', makerFields).at(0);
  }
}
