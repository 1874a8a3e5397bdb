import { computed, signal } from '@angular/core';
import { logFailure } from './log-failure';
import { waitedFor } from './waited-for';

export interface Page<Item> {
  items: Item[];
  /** No page follows. */
  last: boolean;
}

interface Asked<Question> {
  question: Question;
  pages: number;
  /** The next page, while it is on its way. */
  reading?: Promise<void>;
}

/** The records that answer one question, page by page. An answer to an older question is dropped. */
export class PagedList<Question, Item> {
  private readonly state = signal<'loading' | 'failed' | 'more' | 'complete'>('loading');
  private readonly listed = signal<Item[]>([]);
  private asked?: Asked<Question>;

  readonly items = this.listed.asReadonly();
  /** While a first page is awaited, and before anything is asked. */
  readonly loading = computed(() => this.state() === 'loading');
  /** The first page didn't come: show `app-load-failed`, which calls `again`. */
  readonly failed = computed(() => this.state() === 'failed');
  readonly hasMore = computed(() => this.state() === 'more');

  /** `read` counts pages from 0. `keyOf` tells a record that a former page has brought already. */
  constructor(
    private readonly read: (question: Question, page: number) => Promise<Page<Item>>,
    private readonly keyOf: (item: Item) => unknown,
  ) {}

  /** Starts over. True once the page is shown; false when it failed or another question was asked meanwhile. */
  async first(question: Question): Promise<boolean> {
    const asked = (this.asked = { question, pages: 0 });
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
    await (asked.reading ??= this.add(asked).finally(() => (asked.reading = undefined)));
  }

  private async add(asked: Asked<Question>): Promise<void> {
    const page = await waitedFor(this.read(asked.question, asked.pages)).catch((reason: unknown) => {
      if (asked === this.asked) throw reason;
    });
    if (!page || asked !== this.asked) return;
    asked.pages++;
    const keys = new Set(this.listed().map(this.keyOf));
    const fresh = page.items.filter((item) => !keys.has(this.keyOf(item)) && keys.add(this.keyOf(item)));
    this.listed.update((items) => [...items, ...fresh]);
    this.state.set(page.last ? 'complete' : 'more');
  }
}
