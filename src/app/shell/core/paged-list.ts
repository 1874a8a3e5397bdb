import { computed, signal } from '@angular/core';
import { isOld } from './is-old';
import { logFailure } from './log-failure';
import { waitedFor } from './waited-for';

export interface Page<Item> {
  items: Item[];
  /** No page follows. */
  last: boolean;
}

/** Reads one page, counted from 0. `before` tells how many records the pages before it brought. */
type ReadPage<Question, Item> = (question: Question, page: number, before: number) => Promise<Page<Item>>;

/** One reading of the list, from its first page on. */
interface Reading<Question> {
  question: Question;
  /** How many pages have come. */
  pages: number;
  /** When the first page was asked for, as `Date.now()` gives it. */
  since: number;
  /** The next page, while it is on its way. */
  nextPage?: Promise<void>;
}

/**
 * A list that a server answers page by page, such as the stores that fit a search. A question is whatever
 * `read` needs to know: a text, a filter, a city. `first` asks one, `next` adds a page (`app-more-pages` does
 * so while the customer scrolls), `renew` reads old pages again. Only the newest question counts: late
 * answers to a former one are dropped.
 */
export class PagedList<Question, Item> {
  private readonly state = signal<'loading' | 'failed' | 'more' | 'stuck' | 'complete'>('loading');
  private readonly listed = signal<Item[]>([]);
  /** The reading that is shown. */
  private current?: Reading<Question>;
  /** The newest reading that is to replace `current`. */
  private renewal?: Reading<Question>;

  readonly items = this.listed.asReadonly();
  /** While a first page is awaited, and before anything is asked. */
  readonly loading = computed(() => this.state() === 'loading');
  /** The first page didn't come: show `app-load-failed`, which calls `again`. */
  readonly failed = computed(() => this.state() === 'failed');
  readonly hasMore = computed(() => this.state() === 'more' || this.stuck());
  /** The next page didn't come when it was asked for last. */
  readonly stuck = computed(() => this.state() === 'stuck');

  /** `keyOf` identifies a record: one that comes on two pages is listed once. */
  constructor(
    private readonly read: ReadPage<Question, Item>,
    private readonly keyOf: (item: Item) => unknown,
  ) {}

  /** Starts over. True once the page is shown; false when it failed or another question was asked meanwhile. */
  async first(question: Question): Promise<boolean> {
    const reading = begin(question);
    this.current = reading;
    this.state.set('loading');
    this.listed.set([]);
    try {
      await this.addPage(reading);
      return reading === this.current;
    } catch (reason) {
      logFailure('First page')(reason);
      this.state.set('failed');
      return false;
    }
  }

  /** Asks the last question once more. */
  async again(): Promise<boolean> {
    return !!this.current && this.first(this.current.question);
  }

  /** Adds the next page, one at a time. Rejects when that fails: then the same page is next again. */
  async next(): Promise<void> {
    const reading = this.current;
    if (!reading || !this.hasMore()) return;
    reading.nextPage ??= this.addNextPage(reading);
    await reading.nextPage;
  }

  /** Whether a customer who comes back to the list should get it renewed. */
  isOld(): boolean {
    return !!this.current && isOld(this.current.since);
  }

  /** Reads all shown pages again. The old ones stay until all new ones are there, and also when one of those fails. */
  async renew(): Promise<void> {
    const shown = this.current;
    if (!shown?.pages) return;
    const renewal = begin(shown.question);
    this.renewal = renewal;
    let items: Item[] = [];
    let isLast = false;
    try {
      while (renewal.pages < shown.pages && !isLast) {
        const page = await waitedFor(this.read(renewal.question, renewal.pages, items.length));
        renewal.pages++;
        items = this.joined(items, page.items);
        isLast = page.last;
      }
    } catch (reason) {
      logFailure('Newer pages')(reason);
      return;
    }
    // Meanwhile the customer may have asked for something else or for a further page, or another renewal has begun.
    if (shown !== this.current || shown.nextPage || renewal !== this.renewal) return;
    this.current = renewal;
    this.listed.set(items);
    this.state.set(isLast ? 'complete' : 'more');
  }

  private async addNextPage(reading: Reading<Question>): Promise<void> {
    try {
      await this.addPage(reading);
    } catch (reason) {
      this.state.set('stuck');
      throw reason;
    } finally {
      reading.nextPage = undefined;
    }
  }

  /** Does nothing, and doesn't fail either, when another question was asked meanwhile. */
  private async addPage(reading: Reading<Question>): Promise<void> {
    let page: Page<Item>;
    try {
      page = await waitedFor(this.read(reading.question, reading.pages, this.listed().length));
    } catch (reason) {
      if (reading !== this.current) return;
      throw reason;
    }
    if (reading !== this.current) return;
    reading.pages++;
    this.listed.update((items) => this.joined(items, page.items));
    this.state.set(page.last ? 'complete' : 'more');
  }

  private joined(items: Item[], more: Item[]): Item[] {
    const all = [...items];
    const keys = new Set(items.map(this.keyOf));
    for (const item of more) {
      const key = this.keyOf(item);
      if (!keys.has(key)) all.push(item);
      keys.add(key);
    }
    return all;
  }
}

function begin<Question>(question: Question): Reading<Question> {
  return { question, pages: 0, since: Date.now() };
}
