import { Injectable } from '@angular/core';
import { sleep } from '../device/sleep';
import { VisitService } from '../markets/visit.service';
import type { MarketId } from '../markets/market.model';
import { ListPricesService } from '../products/list-prices.service';
import { ProductAlgoliaService, type ProductPage } from '../products/product-algolia.service';
import { SelectionService } from '../products/selection.service';
import { ReadAhead } from '../shell/core/read-ahead';
import { type ShelfQuestion, shelfQuestion } from './product-list/shelf-question';

export const hitsPerPage = 30;

/** Reads a store's products at the buyer's prices. */
@Injectable({ providedIn: 'root' })
export class ShelfService {
  private readonly firstPage = new ReadAhead((question: ShelfQuestion) => this.ask(question, 0));

  constructor(
    private readonly visits: VisitService,
    private readonly productAlgoliaService: ProductAlgoliaService,
    private readonly listPrices: ListPricesService,
    private readonly selections: SelectionService,
  ) {}

  /** `page` counts from 0. */
  read(question: ShelfQuestion, page: number): Promise<ProductPage> {
    return page === 0 ? this.firstPage.read(question) : this.ask(question, page);
  }

  /** The front waits for them, so they are asked for as soon as the customer has chosen the store. */
  readBannersAhead(marketId: MarketId): void {
    this.selections.readAhead(marketId);
  }

  /** Asks for the first products of a store's front, which then travel while the page is built. */
  async readAhead(marketId: MarketId): Promise<void> {
    const buyer = this.visits.buyerAt(marketId);
    if (!buyer.market || !buyer.user) return;
    this.firstPage.begin(shelfQuestion(buyer.market, buyer));
    // Lets the requests leave before the page is built, which keeps the phone busy.
    await sleep(0);
  }

  private async ask({ search, marketId, marketCode }: ShelfQuestion, page: number): Promise<ProductPage> {
    const buyer = this.visits.buyerAt(marketId);
    const asked = { ...search, page, hitsPerPage, clickAnalytics: false };
    const searching = this.productAlgoliaService.search(asked, buyer);
    const found = searching.then(({ hits }) => hits);
    const hits = await this.listPrices.withListPrices(found, buyer, marketCode);
    return { ...(await searching), hits };
  }
}
