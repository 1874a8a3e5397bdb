import { Injectable } from '@angular/core';
import { BuyerService } from '../markets/buyer.service';
import type { ProductPage } from '../products/algolia.service';
import { ListPricesService } from '../products/list-prices.service';
import { ProductAlgoliaService } from '../products/product-algolia.service';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { type ShelfQuestion, shelfQuestion } from './product-list/shelf-question';
import { sameValues } from './same-values';

export const hitsPerPage = 30;
/** In milliseconds: how long the page that was read ahead waits for its list. */
const keptFor = 10_000;

/** Reads the current store's products at the buyer's prices. */
@Injectable({ providedIn: 'root' })
export class ShelfService {
  private readonly ahead = this.personalData.keptSignal<
    { question: ShelfQuestion; page: Promise<ProductPage>; until: number } | undefined
  >(undefined);

  constructor(
    private readonly buyerService: BuyerService,
    private readonly productAlgoliaService: ProductAlgoliaService,
    private readonly listPrices: ListPricesService,
    private readonly personalData: PersonalDataService,
  ) {}

  /** `page` counts from 0. */
  read(question: ShelfQuestion, page: number): Promise<ProductPage> {
    const ahead = this.ahead();
    this.ahead.set(undefined);
    const fits = ahead && page === 0 && Date.now() < ahead.until && sameValues(ahead.question, question);
    return fits ? ahead.page : this.ask(question, page);
  }

  /** Asks for the store front's first products, which then travel while the page is built. */
  async readAhead(): Promise<void> {
    const buyer = await this.buyerService.current();
    if (!buyer.market || !buyer.user) return;
    const question = shelfQuestion(buyer.market, buyer);
    const page = this.ask(question, 0);
    // A failure is told by the list that takes the page.
    page.catch(() => undefined);
    this.ahead.set({ question, page, until: Date.now() + keptFor });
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
