import type { MarketPage } from '../market-algolia.service';
import { MarketPages } from './market-pages';

/** Answers by hand, in whatever order. */
function answering() {
  const answers: { question: string; page: number; resolve(page: MarketPage): void; reject(): void }[] = [];
  const pages = new MarketPages<string>(
    (question, page) => new Promise((resolve, reject) => answers.push({ question, page, resolve, reject })),
  );
  return { answers, pages, ids: () => pages.markets().map(({ id }) => id) };
}

function pageOf(ids: number[], nbHits = 60): MarketPage {
  return { hits: ids.map((id) => ({ id, company_name: `Store ${id}` })), nbHits };
}

it('shows only the answer to the newest question', async () => {
  const { answers, pages, ids } = answering();
  const older = pages.first('market');
  const newer = pages.first('wholesale');
  answers[1].resolve(pageOf([2]));
  expect(await newer).toBe(true);

  answers[0].resolve(pageOf([1]));
  expect(await older).toBe(false);
  expect(ids()).toEqual([2]);
});

it('drops a next page once something else is asked', async () => {
  const { answers, pages, ids } = answering();
  const first = pages.first('market');
  answers[0].resolve(pageOf([1]));
  await first;

  const next = pages.next();
  void pages.first('wholesale');
  answers[1].resolve(pageOf([2]));
  await next;
  expect(ids()).toEqual([]);
  expect(pages.loading()).toBe(true);
});

it('asks for the same page again after a failure', async () => {
  const { answers, pages, ids } = answering();
  const first = pages.first('market');
  answers[0].resolve(pageOf([1]));
  await first;

  const failed = pages.next();
  answers[1].reject();
  await expect(failed).rejects.toBeUndefined();
  const next = pages.next();
  answers[2].resolve(pageOf([2]));
  await next;
  expect(answers.map(({ page }) => page)).toEqual([0, 1, 1]);
  expect(ids()).toEqual([1, 2]);
});

it.each([
  { nbHits: 29, hits: [1], complete: true },
  { nbHits: 30, hits: [1], complete: false },
  { nbHits: 60, hits: [], complete: true },
])('$nbHits stores, $hits.length of them new: complete $complete', async ({ nbHits, hits, complete }) => {
  const { answers, pages } = answering();
  const first = pages.first('market');
  answers[0].resolve(pageOf(hits, nbHits));
  await first;
  expect(pages.complete()).toBe(complete);
});
