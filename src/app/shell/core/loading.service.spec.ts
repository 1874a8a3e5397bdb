import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular/loading-controller';
import { noConnection } from '../../device/http-transport.service';
import { never } from '../../device/never';
import { HttpFailure } from './http-failure';
import { LoadingService } from './loading.service';
import { ToastService } from './toast.service';

async function waitingForEver() {
  const overlay = { present: vi.fn(), dismiss: vi.fn() };
  TestBed.configureTestingModule({
    providers: [{ provide: LoadingController, useValue: { create: async () => overlay } }],
  });
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const failed = vi.fn();
  TestBed.inject(LoadingService).during(never).catch(failed);
  await vi.waitFor(() => expect(overlay.present).toHaveBeenCalled());
  return { overlay, failed };
}

it('gives up after thirty seconds, as for a request without an answer', async () => {
  const { overlay, failed } = await waitingForEver();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(overlay.dismiss).toHaveBeenCalled();
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ unanswered: true }));
});

it.each([
  { after: 10_000, status: 200, told: 0, ends: 10_000 },
  { after: 10_000, status: noConnection, told: 0, ends: 10_000 },
  { after: 34_000, status: 200, told: 1, ends: 34_000 },
  { after: 34_000, status: 400, told: 1, ends: 34_000 },
  { after: Infinity, status: noConnection, told: 1, ends: 90_000 },
])(
  'a write that is answered $status after $after ms ends after $ends',
  async ({ after, status, told, ends }) => {
    const customToast = vi.fn();
    TestBed.configureTestingModule({ providers: [{ provide: ToastService, useValue: { customToast } }] });
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const ended = vi.fn();
    const write = () =>
      new Promise((resolve, reject) => {
        const failure = new HttpFailure(status);
        if (after < Infinity) setTimeout(() => (status === 200 ? resolve(200) : reject(failure)), after);
      });
    TestBed.inject(LoadingService)
      .untilAnswered(write)
      .then(ended, ({ status }: HttpFailure) => void ended(status));

    await vi.advanceTimersByTimeAsync(ends - 1);
    expect(ended).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(ended).toHaveBeenCalledExactlyOnceWith(status);
    expect(customToast).toHaveBeenCalledTimes(told);
  },
);
