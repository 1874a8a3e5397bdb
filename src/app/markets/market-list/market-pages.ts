import { signal } from '@angular/core';
import type { MarketPage } from '../market-algolia.service';
import type { ListedMarket } from '../market.model';

/** With fewer stores than this in all, the first page holds them all. */
export const marketsPerPage = 30;

/** The stores that answer one question, page by page. An answer to an older question is dropped. */
export class MarketPages<Question> {
  readonly markets = signal<ListedMarket[]>([]);
  /** While a first page is awaited. */
  readonly loading = signal(true);
  readonly complete = signal(true);
  private page = 0;
  private asked?: { question: Question };

  constructor(private readonly read: (question: Question, page: number) => Promise<MarketPage>) {}

  /** Starts over. False when another question was asked meanwhile; rejects when the answer failed. */
  async first(question: Question): Promise<boolean> {
    const asked = (this.asked = { question });
    this.loading.set(true);
    this.markets.set([]);
    this.complete.set(true);
    try {
      const answer = await this.read(question, 0);
      if (asked !== this.asked) return false;
      this.page = 0;
      this.take(answer);
      return true;
    } catch (reason) {
      if (asked !== this.asked) return false;
      throw reason;
    } finally {
      if (asked === this.asked) this.loading.set(false);
    }
  }

  /** Adds the next page. After a failure the same page is next again. */
  async next(): Promise<void> {
    const { asked } = this;
    if (!asked || this.loading()) return;
    const answer = await this.read(asked.question, this.page + 1);
    if (asked !== this.asked) return;
    this.page++;
    this.take(answer);
  }

  private take({ hits, nbHits }: MarketPage): void {
    this.markets.update((markets) => [...markets, ...hits]);
    this.complete.set(nbHits < marketsPerPage || hits.length === 0);
  }
}
