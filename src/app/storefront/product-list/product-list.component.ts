import {
  Component,
  computed,
  DestroyRef,
  effect,
  input,
  linkedSignal,
  type OnDestroy,
  output,
  resource,
  untracked,
} from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { documentDigits, documentOf } from '../../account/document-of';
import { BuyerService } from '../../markets/buyer.service';
import type { Market, MarketId } from '../../markets/market.model';
import type { ProductPage } from '../../products/algolia.service';
import { CampaignUserService } from '../../products/campaign-user.service';
import { ListPricesService } from '../../products/list-prices.service';
import type { SortDirection } from '../../products/loyalty-offer.model';
import { ProductAlgoliaService, type ShelfSearch } from '../../products/product-algolia.service';
import { ProductListItemService } from '../../products/product-list-item.service';
import { productWalletsOf } from '../../products/product-wallets-of';
import type { Product } from '../../products/product.model';
import { VerifySegmentedCampaignService } from '../../products/verify-segmented-campaign.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { ModalController } from '../../shell/core/modal-controller';
import { type Page, PagedList } from '../../shell/core/paged-list';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { CategoryService } from '../category.service';
import type { ListOrigin } from '../product-route';
import { sameValues } from '../same-values';
import { loyaltyProduct } from './loyalty-product';
import { ProductCardsComponent } from './product-cards.component';

interface Question {
  search: ShelfSearch;
  marketCode: number | string | undefined;
  /** The user's own, under which he has loyalty offers. */
  document?: string;
  /** Whatever else of the buyer changes his prices. */
  payer: unknown[];
}

const hitsPerPage = 30;
/** The index gives no more for one search. */
const mostProducts = 1000;
const loyaltyDepartment = 'vendaro';

/** The products of the current store at the buyer's prices, thirty more by scrolling. Its page reads the carts. */
@Component({
  selector: 'app-product-list',
  imports: [
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonSkeletonText,
    LoadFailedComponent,
    ProductCardsComponent,
  ],
  templateUrl: './product-list.component.html',
  styleUrl: './product-list.component.scss',
})
export class ProductListComponent implements OnDestroy {
  /** Nothing is read until this store is the current one. */
  readonly marketId = input<MarketId | null>();
  readonly searchTerm = input<string | null>();
  /** "nameAsc", "nameDesc", "priceAsc" or "priceDesc"; else the best match comes first. */
  readonly searchIndex = input<string | null>();
  /** The store's `external_code`, where the host knows better than the store's record. */
  readonly codFilial = input<number | string | null>();
  readonly isSalesForce = input(false);
  readonly _supplierId = input<number | string | null>();
  readonly getBrandId = input<number | string | null>();
  /** The list of the category page: it alone follows the browsing selection, those under it stay as they are. */
  readonly categoryList = input(false);
  readonly brandModal = input<unknown>();
  readonly selectionId = input<number | string | null>();

  /** The index's answer, for each page. */
  readonly totalCountProducts = output<ProductPage>();
  /** A new text is searched. */
  readonly scrollListingToTop = output();
  /** A product's page is about to open. */
  readonly dimissDetailBrand = output<boolean>();

  protected readonly pages = new PagedList<Question, Product>(
    (question: Question, page) =>
      question.search.selectedDepartment?.id === loyaltyDepartment
        ? this.readOffers(question, page)
        : this.readShelf(question, page),
    ({ id }) => id,
  );
  protected readonly origin = computed<ListOrigin>(() => ({
    selectionId: this.selectionId(),
    categoryList: this.categoryList(),
    brandModal: this.brandModal(),
  }));

  /** Until then `buyer` may be nobody, and the list would be read twice. */
  private readonly buyerKnown = resource({ loader: () => this.buyerService.current() });
  /** While another store is the current one, the last question stands. */
  private readonly question = linkedSignal<Question | undefined, Question | undefined>({
    source: () => this.ask(),
    computation: (asked, last) => asked ?? last?.value,
    equal: sameValues,
  });

  constructor(
    private readonly buyerService: BuyerService,
    private readonly categoryService: CategoryService,
    private readonly productAlgoliaService: ProductAlgoliaService,
    private readonly campaignUserService: CampaignUserService,
    private readonly listPrices: ListPricesService,
    private readonly verifySegmentedCampaignService: VerifySegmentedCampaignService,
    private readonly productListItemService: ProductListItemService,
    private readonly alertsService: AlertsService,
    private readonly modalController: ModalController,
    private readonly destroyRef: DestroyRef,
  ) {
    effect(() => {
      const question = this.question();
      if (question) void untracked(() => this.pages.first(question));
    });
    effect(() => {
      if (this.searchTerm()) this.scrollListingToTop.emit();
    });
  }

  ngOnDestroy(): void {
    this.verifySegmentedCampaignService.forget();
  }

  /** Reads the first page and the buyer's campaigns again. Never fails: the list tells of that itself. */
  async loadProducts(): Promise<void> {
    this.verifySegmentedCampaignService.forget();
    await this.pages.again();
  }

  protected async loadMore(scroll: IonInfiniteScroll): Promise<void> {
    try {
      await this.pages.next();
    } catch {
      void this.alertsService.showToast('Houve problemas com sua conexão, tente novamente mais tarde.');
    }
    await scroll.complete();
  }

  protected async openModalSugestion(): Promise<void> {
    const marketId = this.marketId();
    const { ModalSugestionModal } = await import('../modal-sugestion/modal-sugestion.modal');
    if (marketId) await ModalSugestionModal.open(this.modalController, marketId);
  }

  private ask(): Question | undefined {
    const { market, user, customer, paysIcms, isSeller } = this.buyerService.buyer();
    if (!this.buyerKnown.hasValue() || !market || String(market.id) !== String(this.marketId()))
      return undefined;
    const isSalesForce = this.isSalesForce();
    return {
      search: {
        marketIds: isSalesForce ? market.id : shelvesOf(market),
        ...(this.categoryList() && this.categoryService.selection()),
        searchTerm: this.searchTerm() ?? '',
        order: this.searchIndex() ?? null,
        priceTable: isSalesForce ? customer?.state : undefined,
        walletIds: isSalesForce || market.has_product_wallet ? productWalletsOf(user) : [],
        supplierId: this._supplierId() ?? null,
        brandId: this.getBrandId() ?? null,
      },
      marketCode: [this.codFilial()].find(Boolean) ?? market.external_code,
      document: documentOf(user),
      payer: [customer?.document, paysIcms, isSeller],
    };
  }

  private async readShelf(question: Question, page: number): Promise<Page<Product>> {
    const search = { ...question.search, page, hitsPerPage, clickAnalytics: false };
    const searching = this.productAlgoliaService.search(search);
    const hits = searching.then(({ hits }) => hits);
    const items = await this.listPrices.withListPrices(hits, question.marketCode);
    const answer = await searching;
    if (this.stands(question)) {
      this.productAlgoliaService.setQueryIdAlgolia(answer.queryID);
      this.productListItemService.updateListCount(answer.nbHits);
      this.totalCountProducts.emit(answer);
    }
    return { items, last: !((page + 1) * hitsPerPage < Math.min(answer.nbHits, mostProducts)) };
  }

  private async readOffers(question: Question, page: number): Promise<Page<Product>> {
    const { search, marketCode, document } = question;
    if (!document) return { items: [], last: true };
    const { data, total } = await this.campaignUserService.getCampaignItemList(
      {
        market_id: marketCode,
        client_id: documentDigits(document),
        online_market: true,
        sort_price: directionOf(search.order, 'price'),
        sort_name: directionOf(search.order, 'name'),
        product: search.searchTerm,
      },
      page + 1,
    );
    if (this.stands(question)) this.productListItemService.updateListCount(total);
    const listed = this.pages.items().length + data.length;
    return {
      items: data.map(loyaltyProduct),
      last: data.length === 0 || listed >= Math.min(total, mostProducts),
    };
  }

  private stands(question: Question): boolean {
    return !this.destroyRef.destroyed && question === this.question();
  }
}

/** Some stores show the products of others. */
function shelvesOf({ id, product_markets, is_market_place_main }: Market): MarketId[] {
  return product_markets?.length && !is_market_place_main ? product_markets : [id];
}

function directionOf(order: ShelfSearch['order'], by: 'name' | 'price'): SortDirection {
  if (order === `${by}Asc`) return 1;
  return order === `${by}Desc` ? -1 : 0;
}
