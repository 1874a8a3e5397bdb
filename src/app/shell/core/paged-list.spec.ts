import { type Page, PagedList } from './paged-list';

/** A list whose pages the test answers itself, in whatever order. */
function answering() {
  const answers: { question: string; page: number; resolve(page: Page<number>): void; reject(): void }[] = [];
  const pages = new PagedList<string, number>(
    (question, page) => new Promise((resolve, reject) => answers.push({ question, page, resolve, reject })),
    (id) => id,
  );
  return { answers, pages, ids: pages.items };
}

function pageOf(items: number[], last = false): Page<number> {
  return { items, last };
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
  expect([pages.stuck(), pages.hasMore()]).toEqual([true, true]);
  const next = pages.next();
  answers[2].resolve(pageOf([2]));
  await next;
  expect(answers.map(({ page }) => page)).toEqual([0, 1, 1]);
  expect([ids(), pages.stuck()]).toEqual([[1, 2], false]);
});

describe('renewed', () => {
  /** A list of two pages that is being read again, up to its second page. */
  async function renewing() {
    const list = answering();
    const { answers, pages } = list;
    const first = pages.first('market');
    answers[0].resolve(pageOf([1]));
    await first;
    const next = pages.next();
    answers[1].resolve(pageOf([2]));
    await next;

    const renewed = pages.renew();
    answers[2].resolve(pageOf([1, 3]));
    await vi.waitFor(() => expect(answers).toHaveLength(4));
    return { ...list, renewed };
  }

  it('shows what it had until all of it is there anew', async () => {
    const { answers, ids, pages, renewed } = await renewing();
    expect([ids(), pages.loading()]).toEqual([[1, 2], false]);
    answers[3].resolve(pageOf([3, 4], true));
    await renewed;
    expect([ids(), pages.hasMore()]).toEqual([[1, 3, 4], false]);
  });

  it('keeps what it had when a page fails', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const { answers, ids, pages, renewed } = await renewing();
    answers[3].reject();
    await renewed;
    expect([ids(), pages.hasMore(), pages.failed()]).toEqual([[1, 2], true, false]);
  });

  it('gives way to a newer reading, whichever is answered first', async () => {
    const { answers, ids, pages, renewed } = await renewing();
    const newer = pages.renew();
    answers[3].resolve(pageOf([2], true));
    await renewed;
    answers[4].resolve(pageOf([1, 2, 5], true));
    await newer;
    expect(ids()).toEqual([1, 2, 5]);
  });

  it('gives way to another question, and to a further page', async () => {
    const { answers, ids, pages, renewed } = await renewing();
    const next = pages.next();
    answers[3].resolve(pageOf([9]));
    await renewed;
    answers[4].resolve(pageOf([5]));
    await next;
    expect(ids()).toEqual([1, 2, 5]);
  });
});

it('reads one next page at a time, lists no record twice and stops after the last page', async () => {
  const { answers, pages, ids } = answering();
  const first = pages.first('market');
  answers[0].resolve(pageOf([1, 2]));
  await first;

  const both = Promise.all([pages.next(), pages.next()]);
  answers[1].resolve(pageOf([2, 3], true));
  await both;
  await pages.next();
  expect(answers).toHaveLength(2);
  expect(ids()).toEqual([1, 2, 3]);
});

it('takes a first page that hangs for failed, and asks the same again', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(console, 'warn').mockReturnValue();
  const { answers, pages, ids } = answering();
  void pages.first('market');
  await vi.advanceTimersByTimeAsync(30_000);
  expect([pages.loading(), pages.failed()]).toEqual([false, true]);

  const again = pages.again();
  answers[0].resolve(pageOf([1]));
  answers[1].resolve(pageOf([2]));
  await again;
  expect([answers[1].question, ids(), pages.failed()]).toEqual(['market', [2], false]);
});
