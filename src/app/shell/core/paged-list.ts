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

interface Asked<Question> {
  question: Question;
  pages: number;
  /** When its first page was asked for, as `Date.now()` gives it. */
  since: number;
  /** The next page, while it is on its way. */
  reading?: Promise<void>;
}

/** The records that answer one question, page by page. An answer to an older question is dropped. */
export class PagedList<Question, Item> {
  private readonly state = signal<'loading' | 'failed' | 'more' | 'stuck' | 'complete'>('loading');
  private readonly listed = signal<Item[]>([]);
  private asked?: Asked<Question>;
  private renewing?: Asked<Question>;

  readonly items = this.listed.asReadonly();
  /** While a first page is awaited, and before anything is asked. */
  readonly loading = computed(() => this.state() === 'loading');
  /** The first page didn't come: show `app-load-failed`, which calls `again`. */
  readonly failed = computed(() => this.state() === 'failed');
  readonly hasMore = computed(() => this.state() === 'more' || this.stuck());
  /** The next page didn't come when it was asked for last. */
  readonly stuck = computed(() => this.state() === 'stuck');

  /** `keyOf` tells a record that a former page has brought already. */
  constructor(
    private readonly read: ReadPage<Question, Item>,
    private readonly keyOf: (item: Item) => unknown,
  ) {}

  /** Starts over. True once the page is shown; false when it failed or another question was asked meanwhile. */
  async first(question: Question): Promise<boolean> {
    const asked = (this.asked = askedNow(question));
    this.state.set('loading');
    this.listed.set([]);
    try {
      await this.add(asked);
      return asked === this.asked;
    } catch (reason) {
      logFailure('First page')(reason);
      this.state.set('failed');
      return false;
    }
  }

  /** Asks the last question once more. */
  async again(): Promise<boolean> {
    return !!this.asked && this.first(this.asked.question);
  }

  /** Adds the next page, one at a time. Rejects when that fails: then the same page is next again. */
  async next(): Promise<void> {
    const { asked } = this;
    if (!asked || !this.hasMore()) return;
    await (asked.reading ??= this.add(asked)
      .catch((reason: unknown) => {
        this.state.set('stuck');
        throw reason;
      })
      .finally(() => (asked.reading = undefined)));
  }

  /** For a customer who comes back: time to `renew`. */
  isOld(): boolean {
    return !!this.asked && isOld(this.asked.since);
  }

  /** Reads all pages that are shown anew. They stay until their successors are there, and when those don't come. */
  async renew(): Promise<void> {
    const shown = this.asked;
    if (!shown?.pages) return;
    const fresh = (this.renewing = askedNow(shown.question));
    let items: Item[] = [];
    let isLast = false;
    try {
      while (fresh.pages < shown.pages && !isLast) {
        const page = await waitedFor(this.read(fresh.question, fresh.pages, items.length));
        fresh.pages++;
        items = this.joined(items, page.items);
        isLast = page.last;
      }
    } catch (reason) {
      return logFailure('Newer pages')(reason);
    }
    // Meanwhile the customer may have asked for something else or for more, or there was news once again.
    if (shown !== this.asked || shown.reading || fresh !== this.renewing) return;
    this.asked = fresh;
    this.listed.set(items);
    this.state.set(isLast ? 'complete' : 'more');
  }

  private async add(asked: Asked<Question>): Promise<void> {
    const reading = this.read(asked.question, asked.pages, this.listed().length);
    const page = await waitedFor(reading).catch((reason: unknown) => {
      if (asked === this.asked) throw reason;
    });
    if (!page || asked !== this.asked) return;
    asked.pages++;
    this.listed.update((items) => this.joined(items, page.items));
    this.state.set(page.last ? 'complete' : 'more');
  }

  private joined(items: Item[], more: Item[]): Item[] {
    const keys = new Set(items.map(this.keyOf));
    const fresh = more.filter((item) => !keys.has(this.keyOf(item)) && keys.add(this.keyOf(item)));
    return [...items, ...fresh];
  }
}

function askedNow<Question>(question: Question): Asked<Question> {
  return { question, pages: 0, since: Date.now() };
}
