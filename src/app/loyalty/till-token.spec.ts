/*
 * Runs TillToken on a fake clock with a mocked getToken, to see when it asks and what it shows
 * meanwhile.
 */
import type { QrService } from '../checkout/qr.service';
import { TillToken } from './till-token';

function renewingToken() {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(console, 'warn').mockReturnValue();
  const getToken = vi.fn<QrService['getToken']>().mockResolvedValue({ token: '111111' });
  const token = new TillToken({ getToken } as Partial<QrService> as QrService);
  // Each code that runs out starts renew(), which keeps asking until a code comes.
  token.ranOut$.subscribe(() => void token.renew());
  return { token, getToken };
}

it('a code that ran out stands until the next comes, which is asked each second', async () => {
  const { token, getToken } = renewingToken();
  await token.ask();
  await vi.advanceTimersByTimeAsync(1000);
  expect(token.time()).toBe('01:59');

  getToken.mockRejectedValue(new Error());
  await vi.advanceTimersByTimeAsync(121_000);
  expect([token.code(), token.time()]).toEqual(['111111', '00:00']);
  // One call by ask(), then three failed ones by renew(), at 120, 121 and 122 seconds.
  expect(getToken).toHaveBeenCalledTimes(4);

  getToken.mockResolvedValue({ token: '222222' });
  await vi.advanceTimersByTimeAsync(1000);
  expect([token.code(), token.time()]).toEqual(['222222', '02:00']);
});

it.each(['comes', 'fails'])('nothing is asked after closing, when an answer %s late', async (end) => {
  const { token, getToken } = renewingToken();
  getToken.mockImplementation(async () => {
    // Closes while the request is still under way, so that its answer comes too late.
    token.ngOnDestroy();
    if (end === 'fails') throw new Error();
    return { token: '222222' };
  });
  void token.renew();
  await vi.advanceTimersByTimeAsync(300_000);
  // If the answer comes, the closed flag keeps start() from running, so no clock can run out. If
  // it fails, renew() sleeps for a second and its loop then ends.
  expect(getToken).toHaveBeenCalledOnce();
});
