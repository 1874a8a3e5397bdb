import { HttpFailure } from './http-failure';
import { untilAdded } from './until-added';

const refusal = new HttpFailure(400);
const old = { id: 1 };
const made = { id: 2 };

it.each([
  { what: 'nothing is there', reads: [[], []], ends: refusal },
  { what: 'its like was there before', reads: [[old], [old]], ends: refusal },
  { what: 'a new one is there', reads: [[old], [old, made]], ends: made },
  { what: 'one is there that nobody knows of', reads: [null, [old]], ends: { unanswered: true } },
])('after a refusal, when $what', async ({ reads, ends }) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const answers = [...reads];
  const find = () => {
    const read = answers.length > 1 ? answers.shift() : answers[0];
    return read ? Promise.resolve(read) : Promise.reject(new HttpFailure(500));
  };
  const adding = untilAdded(() => Promise.reject(refusal), find).catch((reason: unknown) => reason);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await adding).toMatchObject(ends);
});
