import { noConnection } from '../../device/http-transport.service';
import { HttpFailure } from './http-failure';
import { untilKnown } from './until-known';

const never = Infinity;

/** `answered` and `done` say when, in seconds after the write was sent; `status` is 200 or that of a failure. */
it.each([
  { answered: 35, status: 200, done: 35, ends: 35, with: 'answer' },
  { answered: 35, status: 400, done: never, ends: 35, with: 400 },
  { answered: 1, status: 400, done: never, ends: 1, with: 400 },
  { answered: 1, status: 400, done: 0, ends: 1, with: 'found' },
  { answered: 35, status: 400, done: 33, ends: 34, with: 'found' },
  { answered: 1, status: noConnection, done: 0, ends: 1, with: 'found' },
  { answered: 1, status: 504, done: 5, ends: 5, with: 'found' },
  { answered: 1, status: 504, done: never, ends: 21, with: 0 },
  { answered: never, status: noConnection, done: 10, ends: 30, with: 'found' },
  { answered: 60, status: noConnection, done: 64, ends: 64, with: 'found' },
  { answered: 60, status: noConnection, done: never, ends: 80, with: 0 },
])(
  'a write done after $done s and answered $status after $answered s is known after $ends s',
  async ({ answered, status, done, ends, with: known }) => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const start = Date.now();
    const seconds = () => (Date.now() - start) / 1000;
    const write = () =>
      new Promise<string>((resolve, reject) => {
        const end = () => (status === 200 ? resolve('answer') : reject(new HttpFailure(status)));
        if (answered !== never) setTimeout(end, answered * 1000);
      });
    const look = () => Promise.resolve(seconds() >= done ? 'found' : undefined);
    const outcome = untilKnown(write, look).then(
      (value) => ({ value, after: seconds() }),
      ({ status: value }: HttpFailure) => ({ value, after: seconds() }),
    );
    await vi.advanceTimersByTimeAsync(120_000);
    expect((await outcome).value).toBe(known);
    // Looks are four seconds apart.
    expect((await outcome).after - ends).toBeGreaterThanOrEqual(0);
    expect((await outcome).after - ends).toBeLessThanOrEqual(4);
  },
);

it('stays unknown where nobody can look', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const lost = () => Promise.reject(new HttpFailure(noConnection));
  const failed = expect(untilKnown(lost, lost)).rejects.toMatchObject({ unanswered: true });
  await vi.advanceTimersByTimeAsync(60_000);
  await failed;
});

it('ends in time when the clock is set back meanwhile', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const lost = () => Promise.reject(new HttpFailure(504));
  const failed = expect(untilKnown(lost, () => Promise.resolve(undefined))).rejects.toMatchObject({
    status: 0,
  });
  await vi.advanceTimersByTimeAsync(5000);
  vi.setSystemTime(Date.now() - 3_600_000);
  await vi.advanceTimersByTimeAsync(20_000);
  await failed;
});
