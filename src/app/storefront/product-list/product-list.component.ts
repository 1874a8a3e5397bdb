/*
 * Turns the inputs, the current store and the buyer into a `ShelfQuestion` and shows the answer
 * page by page. An effect hands each new question to `pages`, which calls `readShelf` or, for the
 * loyalty department, `readOffers`. Answers may arrive after the question has changed, so both
 * check `isCurrent` before they tell anyone a count. When the customer returns to the page, old
 * prices are renewed; the remembered campaigns are forgotten before each renewal and when the list
 * is destroyed.
 */
import {
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  input,
  linkedSignal,
  type OnDestroy,
  output,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { documentDigits } from '../../account/document-of';
import { returnsTo } from '../../device/page-entries';
import { VisitService } from '../../markets/visit.service';
import type { MarketId } from '../../markets/market.model';
import { CampaignUserService } from '../../products/campaign-user.service';
import type { SortDirection } from '../../products/loyalty-offer.model';
import {
  ProductAlgoliaService,
  type ProductPage,
  type ShelfSearch,
} from '../../products/product-algolia.service';
import { ProductListItemService } from '../../products/product-list-item.service';
import type { Product } from '../../products/product.model';
import { VerifySegmentedCampaignService } from '../../products/verify-segmented-campaign.service';
import { ProductsAwaitedComponent } from '../../products/products-awaited.component';
import { ModalController } from '../../shell/core/modal-controller';
import { type Page, PagedList } from '../../shell/core/paged-list';
import { sameValues } from '../../shell/core/same-values';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { MorePagesComponent } from '../../shell/widgets/more-pages.component';
import { CategoryService } from '../category.service';
import type { ListOrigin } from '../product-route';
import { hitsPerPage, ShelfService } from '../shelf.service';
import { loyaltyProduct } from './loyalty-product';
import { ProductCardsComponent } from './product-cards.component';
import { type ShelfQuestion, shelfQuestion } from './shelf-question';

/** The index gives no more for one search. */
const mostProducts = 1000;
/**
 * The department whose id sends a question to `readOffers` instead of the shelf.
 */
const loyaltyDepartment = 'vendaro';

/** The products of the current store at the buyer's prices, thirty more by scrolling. Its page reads the carts. */
@Component({
  selector: 'app-product-list',
  imports: [LoadFailedComponent, MorePagesComponent, ProductCardsComponent, ProductsAwaitedComponent],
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
  /** Set on a department's page: its list follows `CategoryService.selection`, those of the pages below it don't. */
  readonly categoryList = input(false);
  readonly brandModal = input<unknown>();
  /** No screen sets it yet: the selection to which a product's page leads back. */
  readonly selectionId = input<number | string | null>();

  /** How many products there are in all, with each page. */
  readonly totalCountProducts = output<Pick<ProductPage, 'nbHits'>>();
  /** A new text is searched. */
  readonly scrollListingToTop = output();
  /** A product's page is about to open. */
  readonly dimissDetailBrand = output<boolean>();

  /**
   * Pages count from 0, and `before` is how many products are already listed. The reader is chosen
   * from the question itself and not from the present selection, so a further page comes from the
   * same source as the first. Products are told apart by their id.
   */
  protected readonly pages = new PagedList<ShelfQuestion, Product>(
    (question: ShelfQuestion, page, before) =>
      question.search.selectedDepartment?.id === loyaltyDepartment
        ? this.readOffers(question, page, before)
        : this.readShelf(question, page),
    ({ id }) => id,
  );
  protected readonly origin = computed<ListOrigin>(() => ({
    selectionId: this.selectionId(),
    categoryList: this.categoryList(),
    brandModal: this.brandModal(),
  }));

  /** What the list shows. While another store is the current one, it stays as it was. */
  private readonly question = linkedSignal<ShelfQuestion | undefined, ShelfQuestion | undefined>({
    // Undefined while another store is current; the last question then stays. An equal question
    // keeps the old object too, so the effect doesn't run again, and `isCurrent` can compare by
    // identity.
    source: () => this.questionOfNow(),
    computation: (asked, last) => asked ?? last?.value,
    equal: sameValues,
  });

  constructor(
    private readonly visits: VisitService,
    private readonly categoryService: CategoryService,
    private readonly productAlgoliaService: ProductAlgoliaService,
    private readonly campaignUserService: CampaignUserService,
    private readonly shelf: ShelfService,
    private readonly verifySegmentedCampaignService: VerifySegmentedCampaignService,
    private readonly productListItemService: ProductListItemService,
    private readonly modalController: ModalController,
    private readonly destroyRef: DestroyRef,
    host: ElementRef<HTMLElement>,
  ) {
    // `takeUntilDestroyed` without an argument works only in an injection context, so this
    // subscription belongs in the constructor.
    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.pages.isOld()) void this.renewPrices();
      });
    effect(() => {
      const question = this.question();
      // There is no question until the store has been current once. `untracked` keeps signals that
      // `first` reads from becoming causes of this effect, which would start the list over when
      // they change.
      if (question) void untracked(() => this.pages.first(question));
    });
    effect(() => {
      // Runs for the first text as well as for later ones; an emptied text doesn't scroll.
      if (this.searchTerm()) this.scrollListingToTop.emit();
    });
  }

  ngOnDestroy(): void {
    this.verifySegmentedCampaignService.forget();
  }

  /** Reads the first page and the buyer's campaigns again. Never fails: the list itself shows that it couldn't. */
  async loadProducts(): Promise<void> {
    // Forgotten before the reading starts, so that it doesn't meet the campaigns remembered from
    // last time.
    this.verifySegmentedCampaignService.forget();
    await this.pages.again();
  }

  protected async openModalSugestion(): Promise<void> {
    // Taken before the await, so the modal opens for the store that was set at the tap, even if
    // the input changes while its code loads.
    const marketId = this.marketId();
    const { ModalSugestionModal } = await import('../modal-sugestion/modal-sugestion.modal');
    if (marketId) await ModalSugestionModal.open(this.modalController, marketId);
  }

  private renewPrices(): Promise<void> {
    this.verifySegmentedCampaignService.forget();
    return this.pages.renew();
  }

  private questionOfNow(): ShelfQuestion | undefined {
    const buyer = this.visits.buyer();
    const { market } = buyer;
    // Compared as text, because the id may come from an address: "109" and 109 are the same store.
    if (!market || String(market.id) !== String(this.marketId())) return undefined;
    // The signals read here decide when a new question arises. Spreading `false` adds nothing, so
    // a list that isn't a department's ignores the selection. The fields after it win over the
    // selection's.
    return shelfQuestion(market, buyer, {
      ...(this.categoryList() && this.categoryService.selection()),
      isSalesForce: this.isSalesForce(),
      codFilial: this.codFilial(),
      searchTerm: this.searchTerm() ?? '',
      order: this.searchIndex(),
      supplierId: this._supplierId(),
      brandId: this.getBrandId(),
    });
  }

  private async readShelf(question: ShelfQuestion, page: number): Promise<Page<Product>> {
    const answer = await this.shelf.read(question, page);
    // A late answer to an earlier question must not replace the query id and the count of the
    // present one. Its products are returned all the same, and `pages` deals with them.
    if (this.isCurrent(question)) {
      this.productAlgoliaService.setQueryIdAlgolia(answer.queryID);
      this.tellCount(answer.nbHits);
    }
    // At 30 a page and 75 hits, page 1 ends at 60, so more follow; page 2 would end at 90, so it
    // is the last. With 5000 hits the limit of 1000 counts: page 32 ends at 990 and has a
    // successor, page 33 has none.
    const hasMore = (page + 1) * hitsPerPage < Math.min(answer.nbHits, mostProducts);
    return { items: answer.hits, last: !hasMore };
  }

  private async readOffers(question: ShelfQuestion, page: number, before: number): Promise<Page<Product>> {
    const { search, marketCode, document } = question;
    // Offers belong to a user's document, so without one the list is empty and complete, and no
    // request is made.
    if (!document) return { items: [], last: true };
    // This service counts its pages from 1, the list from 0, hence the `page + 1` below.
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
    if (this.isCurrent(question)) this.tellCount(total);
    // Counted from what really came, since the size of a page is not known here. With 40 before,
    // 20 new and a total of 60, the list is complete. An empty page also ends it, or a total that
    // is too high would have it ask on and on.
    const listed = before + data.length;
    return {
      items: data.map(loyaltyProduct),
      last: data.length === 0 || listed >= Math.min(total, mostProducts),
    };
  }

  private tellCount(nbHits: number): void {
    this.productListItemService.updateListCount(nbHits);
    this.totalCountProducts.emit({ nbHits });
  }

  private isCurrent(question: ShelfQuestion): boolean {
    // An output throws when it emits after its component is destroyed, so that is checked first.
    return !this.destroyRef.destroyed && question === this.question();
  }
}

/**
 * 1 is ascending, -1 descending, 0 not sorted by this field. "priceDesc" gives -1 for price and 0
 * for name; without an order both are 0.
 */
function directionOf(order: ShelfSearch['order'], by: 'name' | 'price'): SortDirection {
  if (order === `${by}Asc`) return 1;
  return order === `${by}Desc` ? -1 : 0;
}
