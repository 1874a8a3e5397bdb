import { NewerWrites } from './newer-writes';

it.each([
  { lag: 0, ends: 'new', asked: 1 },
  { lag: 3000, ends: 'new', asked: 6 },
  // As where another phone has changed it back.
  { lag: Infinity, ends: 'old', asked: 8 },
])('after a write, a server that is $lag ms behind is asked $asked times', async ({ lag, ends, asked }) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const writes = new NewerWrites<string>();
  const changeAt = Date.now() + lag;
  const ask = vi.fn(() => Promise.resolve(Date.now() < changeAt ? 'old' : 'new'));
  writes.note('text', (read) => read === 'old');
  const reading = writes.read(ask);
  await vi.advanceTimersByTimeAsync(10_000);
  expect([await reading, ask.mock.calls.length]).toEqual([ends, asked]);

  await writes.read(ask);
  expect(ask).toHaveBeenCalledTimes(asked + 1);
});
