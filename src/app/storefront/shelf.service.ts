import { Injectable } from '@angular/core';
import { BuyerService } from '../markets/buyer.service';
import type { MarketId } from '../markets/market.model';
import type { ProductPage } from '../products/algolia.service';
import { ListPricesService } from '../products/list-prices.service';
import { ProductAlgoliaService } from '../products/product-algolia.service';
import { SelectionService } from '../products/selection.service';
import { ReadAhead } from '../shell/core/read-ahead';
import { type ShelfQuestion, shelfQuestion } from './product-list/shelf-question';

export const hitsPerPage = 30;

/** Reads the current store's products at the buyer's prices. */
@Injectable({ providedIn: 'root' })
export class ShelfService {
  private readonly firstPage = new ReadAhead((question: ShelfQuestion) => this.ask(question, 0));

  constructor(
    private readonly buyerService: BuyerService,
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

  /** Asks for the store front's first products, which then travel while the page is built. */
  async readAhead(): Promise<void> {
    const buyer = await this.buyerService.current();
    if (!buyer.market || !buyer.user) return;
    this.firstPage.begin(shelfQuestion(buyer.market, buyer));
    // Building a page is one long task: the requests leave before it.
    await new Promise((resolve) => setTimeout(resolve));
  }

  private async ask({ search, marketCode }: ShelfQuestion, page: number): Promise<ProductPage> {
    const searching = this.productAlgoliaService.search({
      ...search,
      page,
      hitsPerPage,
      clickAnalytics: false,
    });
    const found = searching.then(({ hits }) => hits);
    const hits = await this.listPrices.withListPrices(found, marketCode);
    return { ...(await searching), hits };
  }
}
