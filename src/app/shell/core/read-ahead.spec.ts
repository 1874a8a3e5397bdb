import { ReadAhead } from './read-ahead';

afterEach(() => vi.useRealTimers());

function counting() {
  let asked = 0;
  return new ReadAhead((store: number) => Promise.resolve(`answer ${++asked} of store ${store}`));
}

it('gives the early answer once', async () => {
  const read = counting();
  read.begin(101);
  expect([await read.read(101), await read.read(101)]).toEqual([
    'answer 1 of store 101',
    'answer 2 of store 101',
  ]);
});

it.each([
  ['another question', 102, () => undefined],
  ['a screen that comes late', 101, () => vi.setSystemTime(Date.now() + 10_000)],
])('asks anew for %s', async (_, store, meanwhile) => {
  const read = counting();
  read.begin(101);
  meanwhile();
  expect(await read.read(store)).toBe(`answer 2 of store ${store}`);
});
