import {
  Component,
  computed,
  effect,
  ElementRef,
  input,
  linkedSignal,
  resource,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { informationCircleOutline, optionsOutline } from 'ionicons/icons';
import { documentDigits } from '../../../account/document-of';
import { UserService } from '../../../account/user.service';
import { KeyboardService } from '../../../device/keyboard.service';
import { returnsTo } from '../../../device/page-entries';
import { CampaignUserService } from '../../../products/campaign-user.service';
import type { CampaignItemQuery, LoyaltyOffer } from '../../../products/loyalty-offer.model';
import { ProductsAwaitedComponent } from '../../../products/products-awaited.component';
import { logFailure } from '../../../shell/core/log-failure';
import { ModalController } from '../../../shell/core/modal-controller';
import { oneAtATime } from '../../../shell/core/one-at-a-time';
import { type Page, PagedList } from '../../../shell/core/paged-list';
import { HeaderComponent } from '../../../shell/header/header.component';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { MorePagesComponent } from '../../../shell/widgets/more-pages.component';
import { PictureDirective } from '../../../shell/widgets/picture.directive';
import { SearchBarComponent } from '../../../shell/widgets/search-bar.component';
import type { OfferFilter } from '../filter/filter-products-crm.modal';
import { NoOffersComponent } from './no-offers.component';
import { OfferCardComponent } from './offer-card.component';
import { type TillStore, tillStore } from './till-store';

addIcons({ informationCircleOutline, optionsOutline });

const orders = [
  { name: 'Menor preço', by: { sort_price: 1, sort_name: 0 } },
  { name: 'Maior preço', by: { sort_price: -1, sort_name: 0 } },
  { name: 'Ordem alfabética (A-Z)', by: { sort_price: 0, sort_name: 1 } },
  { name: 'Ordem alfabética (Z-A)', by: { sort_price: 0, sort_name: -1 } },
] as const;
type Order = (typeof orders)[number];

const mostOffers = 1000;

/** The prices that one store's tills grant to the customer's document. */
@Component({
  selector: 'vendaro-productlist-crm',
  imports: [
    ButtonComponent,
    ProductsAwaitedComponent,
    HeaderComponent,
    IonContent,
    IonIcon,
    IonToolbar,
    LoadFailedComponent,
    MorePagesComponent,
    NoOffersComponent,
    OfferCardComponent,
    PictureDirective,
    SearchBarComponent,
  ],
  templateUrl: './productlist-crm.page.html',
  styleUrl: './productlist-crm.page.scss',
})
export class ProductlistCrmPage {
  /** From the address. */
  readonly external_code = input<string>();
  readonly document = input<string>();
  readonly typeUser = input<string>();
  /** A store's id, in place of the store that the opener has stored. */
  readonly market = input<string>();

  protected readonly user = toSignal(this.userService.currentUser$);
  protected readonly store = resource({
    params: () => ({ id: this.market(), code: this.external_code() }),
    loader: ({ params }) => this.storeOf(params).catch(logFailure('Store of the offers')),
  });
  protected readonly orders = orders;
  protected readonly orderby = this.ofStore<Order | undefined>(() => undefined);
  protected readonly searchTerm = this.ofStore(() => '');
  /** What was searched for last. */
  protected readonly searched = this.ofStore(() => '');
  protected readonly filter = this.ofStore<OfferFilter>(() => ({}));
  protected readonly filtered = computed(() => Object.keys(this.filter()).length > 0);
  protected readonly productList = new PagedList<CampaignItemQuery, LoyaltyOffer>(
    (query, page, before) => this.readPage(query, page, before),
    // A product may have several, each with its own price and quantities.
    ({ product, data }) => JSON.stringify([product.id, data]),
  );

  private readonly customer = computed(() => ({
    market_id: Number(this.external_code()),
    client_id: documentDigits(this.document()),
  }));
  private readonly dataCampaignList = computed<CampaignItemQuery>(() => ({
    ...this.customer(),
    physical_market: true,
    ...(this.searched() && { product: this.searched() }),
    ...this.orderby()?.by,
    ...this.filter(),
  }));
  private readonly productListCategory = resource({
    params: this.customer,
    loader: ({ params }) =>
      this.campaignUserService.getCampaignCategory(params).catch(logFailure('Categories')),
  });
  private readonly filtering = oneAtATime();

  constructor(
    private readonly campaignUserService: CampaignUserService,
    private readonly userService: UserService,
    private readonly keyboard: KeyboardService,
    private readonly modalController: ModalController,
    protected readonly navController: NavController,
    host: ElementRef<HTMLElement>,
  ) {
    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.productList.isOld() && void this.productList.renew());
    effect(() => {
      const query = this.dataCampaignList();
      void untracked(() => this.productList.first(query));
    });
  }

  protected search(): void {
    this.keyboard.hide();
    if (this.searched() === this.searchTerm()) void this.productList.again();
    else this.searched.set(this.searchTerm());
  }

  /** The chosen order, chosen again, is given up. */
  protected orderbyFilter(order: Order): void {
    this.orderby.update((chosen) => (chosen === order ? undefined : order));
  }

  /** One at a time: a second tap would count as a filter that was closed without an answer. */
  protected openFilterProducts(): Promise<void> {
    return this.filtering.run(async () => {
      const { FilterProductsCrmModal } = await import('../filter/filter-products-crm.modal');
      const categories = this.productListCategory.value() ?? [];
      const answer = await FilterProductsCrmModal.open(
        this.modalController,
        categories,
        this.dataCampaignList(),
      );
      this.filter.update((filter) => (answer ? { ...filter, ...answer } : {}));
      if (!answer) this.orderby.set(undefined);
    });
  }

  protected async openProductDetail(offer: LoyaltyOffer): Promise<void> {
    const { ProductDetailModal } = await import('../offer-detail/product-detail.modal');
    await ProductDetailModal.open(this.modalController, offer);
  }

  protected async infoMarket(store: TillStore): Promise<void> {
    const { InfoMarketCrmModal } = await import('./info-market-crm.modal');
    await InfoMarketCrmModal.open(this.modalController, store);
  }

  /** Begins anew in another store, which a message may show on the same page. */
  private ofStore<T>(first: () => T) {
    return linkedSignal<unknown, T>({ source: this.external_code, computation: first });
  }

  private async readPage(
    query: CampaignItemQuery,
    page: number,
    before: number,
  ): Promise<Page<LoyaltyOffer>> {
    const { data, total } = await this.campaignUserService.getCampaignItemList(query, page + 1);
    const complete = total > 0 && before + data.length >= total;
    return { items: data, last: complete || data.length === 0 || before === mostOffers };
  }

  private async storeOf({ id, code }: { id?: string; code?: string }): Promise<TillStore | undefined> {
    if (id) {
      const cities = (await this.campaignUserService.getMarketByStateList()).flatMap(({ cities }) => cities);
      const found = cities.flatMap(({ markets }) => markets).find((store) => store.id === Number(id));
      return found && tillStore(found);
    }
    const stored = await this.campaignUserService.getCampaignMarketSelected();
    // An older address must not send the customer to the store that he chose later.
    return stored && Number(stored.external_code ?? code) === Number(code) ? tillStore(stored) : undefined;
  }
}
