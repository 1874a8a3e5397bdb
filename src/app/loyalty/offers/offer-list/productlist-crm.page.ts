/*
 * Lists one store's offers for one customer, page by page, with search, order and filter. The
 * address and the signed-in user give the store and the document, and the customer's choices are
 * kept in signals. All of these flow into one computed query, and an effect loads the first page
 * whenever that query changes, so most handlers just set a signal. The choices fall back to their
 * first values when the address names another store code.
 */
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
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { informationCircleOutline, optionsOutline } from 'ionicons/icons';
import { documentKind } from '../../../account/document-check-digits';
import { documentDigits, documentOf } from '../../../account/document-of';
import { withNext } from '../../../account/next-page';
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
import { sameValues } from '../../../shell/core/same-values';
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

/**
 * Each order sets both sort keys, with 0 for the one that isn't used. The page compares orders by
 * identity, so a chosen order has to be an entry of this array and not a copy.
 */
const orders = [
  { name: 'Menor preço', by: { sort_price: 1, sort_name: 0 } },
  { name: 'Maior preço', by: { sort_price: -1, sort_name: 0 } },
  { name: 'Ordem alfabética (A-Z)', by: { sort_price: 0, sort_name: 1 } },
  { name: 'Ordem alfabética (Z-A)', by: { sort_price: 0, sort_name: -1 } },
] as const;
type Order = (typeof orders)[number];

/** After so many offers, the list reads one more page and ends. */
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
    IonSkeletonText,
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
  // From the page's address.
  readonly external_code = input<string>();
  readonly document = input<string>();
  /** "CPF" or "CNPJ". */
  readonly typeUser = input<string>();
  /** The store's id. Without it, the page shows the store that was stored before it was opened. */
  readonly market = input<string>();

  protected readonly user = toSignal(this.userService.currentUser$);
  /**
   * Reads again when the id or the code in the address changes. A failure is handed to logFailure.
   */
  protected readonly store = resource({
    params: () => ({ id: this.market(), code: this.external_code() }),
    loader: ({ params }) => this.storeOf(params).catch(logFailure('Store of the offers')),
  });
  protected readonly orders = orders;
  /**
   * untilNextStore reads external_code while the fields are initialised, so that input has to stay
   * declared above.
   */
  protected readonly orderby = this.untilNextStore<Order | undefined>(() => undefined);
  /**
   * What stands in the search field. Typing alone doesn't change the query, since search() copies
   * the term to `searched`.
   */
  protected readonly searchTerm = this.untilNextStore(() => '');
  /** The term that the shown offers were searched for. */
  protected readonly searched = this.untilNextStore(() => '');
  protected readonly filter = this.untilNextStore<OfferFilter>(() => ({}));
  /**
   * Counts keys, not values, so a key set to undefined would still make the list look filtered.
   */
  protected readonly filtered = computed(() => Object.keys(this.filter()).length > 0);
  protected readonly productList = new PagedList<CampaignItemQuery, LoyaltyOffer>(
    (query, page, before) => this.readPage(query, page, before),
    // The same product may have several offers, each with its own price and quantities.
    ({ product, data }) => JSON.stringify([product.id, data]),
  );

  /** Who has signed in since the page's address was made sees his own prices. */
  private readonly ownDocument = computed(() => documentOf(this.user()));
  /**
   * The kind of the user's own document comes first, then the one named in the address.
   */
  protected readonly documentName = computed(() => documentKind(this.ownDocument()) ?? this.typeUser());
  /**
   * The same precedence as for the name: the address's document counts only when the user has none
   * of his own.
   */
  private readonly clientId = computed(() => documentDigits(this.ownDocument() ?? this.document()));
  private readonly customer = computed(() => ({
    market_id: Number(this.external_code()),
    client_id: this.clientId(),
  }));
  /**
   * Searching "café" by lowest price between 10 and 20 adds product "café", sort_price 1,
   * sort_name 0 and price_range [10, 20] to the customer's part. An empty term adds no key at all.
   */
  private readonly dataCampaignList = computed<CampaignItemQuery>(() => ({
    ...this.customer(),
    physical_market: true,
    ...(this.searched() && { product: this.searched() }),
    ...this.orderby()?.by,
    ...this.filter(),
  }));
  /**
   * Depends on the customer alone, so a search, an order or a filter doesn't load the categories
   * again.
   */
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
    private readonly navController: NavController,
    private readonly router: Router,
    host: ElementRef<HTMLElement>,
  ) {
    // takeUntilDestroyed without an argument needs an injection context, so this has to stay in
    // the constructor.
    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        // A list that is still recent is left as it is when the customer comes back.
        if (this.productList.isOld()) void this.productList.renew();
      });
    // Also loads the first offers, once the page has its inputs. The query is the one signal that
    // is tracked: without untracked, signals read inside `first` could start the effect again.
    effect(() => {
      const query = this.dataCampaignList();
      void untracked(() => this.productList.first(query));
    });
  }

  /**
   * The page's current address goes along to the sign-in page.
   */
  protected async openSignIn(page: '/auth' | '/auth/confirmModal'): Promise<void> {
    await this.navController.navigateForward(page, withNext(this.router.url));
  }

  protected search(): void {
    this.keyboard.hide();
    // Setting a signal to the value it already holds triggers nothing, so the same term has to be
    // asked for again explicitly.
    if (this.searched() === this.searchTerm()) void this.productList.again();
    else this.searched.set(this.searchTerm());
  }

  /** A tap on the chosen order gives it up. */
  protected orderbyFilter(order: Order): void {
    this.orderby.update((chosen) => (chosen === order ? undefined : order));
  }

  /** Runs once at a time: a second tap would get undefined for an answer, and so clear filter and order. */
  protected openFilterProducts(): Promise<void> {
    return this.filtering.run(async () => {
      const { FilterProductsCrmModal } = await import('../filter/filter-products-crm.modal');
      // While the categories are still loading, or if they gave no value, the modal opens with an
      // empty list.
      const categories = this.productListCategory.value() ?? [];
      // The whole query is passed, since the modal fills its price fields from the current
      // price_range.
      const answer = await FilterProductsCrmModal.open(
        this.modalController,
        categories,
        this.dataCampaignList(),
      );
      if (answer) {
        // Only the keys in the answer change. With a category already set, an answer of {
        // price_range: [5, 15] } keeps that category, and an empty object changes nothing.
        this.filter.update((filter) => ({ ...filter, ...answer }));
      } else {
        // The search term stays.
        this.filter.set({});
        this.orderby.set(undefined);
      }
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

  /** A choice that ends when the page shows another store, as it does when the customer opens a message. */
  private untilNextStore<T>(first: () => T) {
    // A value set by the customer lasts until external_code changes, and then `first` supplies a
    // new one. Another store id under the same code doesn't reset it.
    return linkedSignal<unknown, T>({ source: this.external_code, computation: first });
  }

  private async readPage(
    query: CampaignItemQuery,
    page: number,
    before: number,
  ): Promise<Page<LoyaltyOffer>> {
    // The server's page is one higher than the list's: page 0 here is page 1 there.
    const { data, total } = await this.campaignUserService.getCampaignItemList(query, page + 1);
    // A total of 45 with 40 offers before and 5 on this page is complete. A total of 0 proves
    // nothing, so the list then goes on until a page comes back empty.
    const isComplete = total > 0 && before + data.length >= total;
    return { items: data, last: isComplete || data.length === 0 || before === mostOffers };
  }

  private async storeOf({ id, code }: { id?: string; code?: string }): Promise<TillStore | undefined> {
    // An id in the address wins over the stored store. A missing code becomes NaN, which equals
    // nothing, so storedStore then gives undefined.
    const store = id ? await this.listedStore(id) : await this.storedStore(Number(code));
    return store && tillStore(store);
  }

  private async listedStore(id: string) {
    const states = await this.campaignUserService.getMarketByStateList();
    const cities = states.flatMap((state) => state.cities);
    // The id comes from the address as text, hence sameValues and not a strict comparison. An
    // unknown id gives undefined, which storeOf passes on.
    return cities.flatMap((city) => city.markets).find((store) => sameValues(store.id, id));
  }

  /** Nothing when the customer has chosen another store since this page's address was made. */
  private async storedStore(code: number) {
    const stored = await this.campaignUserService.getCampaignMarketSelected();
    // For code 12, a stored store with external_code 12 is shown and one with 15 is not. A stored
    // store without a code is taken to match.
    if (!stored || Number(stored.external_code ?? code) !== code) return undefined;
    return stored;
  }
}
