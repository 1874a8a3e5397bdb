import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular/loading-controller';
import { LoadingService } from './loading.service';
import { dropped, PersonalDataService } from './personal-data.service';

async function waitingForEver() {
  const overlay = { present: vi.fn(), dismiss: vi.fn() };
  TestBed.configureTestingModule({
    providers: [{ provide: LoadingController, useValue: { create: async () => overlay } }],
  });
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const failed = vi.fn();
  TestBed.inject(LoadingService).during(dropped).catch(failed);
  await vi.waitFor(() => expect(overlay.present).toHaveBeenCalled());
  return { overlay, failed };
}

it('gives up after thirty seconds, as for a request without an answer', async () => {
  const { overlay, failed } = await waitingForEver();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(overlay.dismiss).toHaveBeenCalled();
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ unanswered: true }));
});

it('goes with the person who signs out, without a word later', async () => {
  const { overlay, failed } = await waitingForEver();
  await TestBed.inject(PersonalDataService).forget();
  expect(overlay.dismiss).toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(failed).not.toHaveBeenCalled();
});
