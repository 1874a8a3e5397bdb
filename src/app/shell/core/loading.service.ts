import { Injectable, injectAsync, onIdle } from '@angular/core';
import { take } from 'rxjs';
import { logFailure } from './log-failure';
import { dropped, PersonalDataService, signOuts } from './personal-data.service';
import { ToastService } from './toast.service';
import { longestWrite, waitedFor } from './waited-for';
import { within } from './within';

/** In milliseconds. */
const unnoticed = 150;

const lateText = 'A resposta está demorando, mas ainda pode chegar.';

/** The overlay of a customer who must wait for an answer. It outlives neither the work nor its limit. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly loadingController = injectAsync(
    () => import('@ionic/angular/loading-controller').then((m) => m.LoadingController),
    { prefetch: onIdle },
  );

  constructor(
    private readonly personalData: PersonalDataService,
    private readonly toast: ToastService,
  ) {}

  /**
   * For whatever only reads: rejects as unanswered after the longest wait. The work can't be called back, so it
   * only asks: what its answer changes on the screen comes after this call.
   */
  during<T>(work: () => Promise<T>, message?: string): Promise<T> {
    return this.cover(() => waitedFor(work()), message);
  }

  /** For several waits in a row, each with a limit of its own. */
  async cover<T>(work: () => Promise<T>, message?: string): Promise<T> {
    const before = signOuts();
    const waiting = { over: false };
    // Made beside the work, not before it: an answer that is there sooner needs no overlay.
    const overlay = this.show(waiting, message).catch(logFailure('Overlay'));
    const hide = async () => {
      waiting.over = true;
      const shown = await overlay;
      if (!shown) return;
      // No tap counts while it fades, and the answer is there.
      shown.animated = false;
      await shown.dismiss();
    };
    const leaving = this.personalData.forgotten$.pipe(take(1)).subscribe(() => void hide());
    try {
      return await work();
    } catch (reason) {
      if (signOuts() !== before) return dropped();
      throw reason;
    } finally {
      leaving.unsubscribe();
      await hide();
    }
  }

  /** The same for work that is mostly there at once: an overlay shows only to who really waits. */
  async unlessSoon<T>(work: Promise<T>, message?: string): Promise<T> {
    const soon = await within(
      unnoticed,
      work.then((value) => ({ value })),
    );
    return soon ? soon.value : this.during(() => work, message);
  }

  /**
   * For whatever writes: the server may do it after all, so the longest wait ends the overlay and not the call. A
   * late answer leads on as if it had come in time, and `failureText` tells what never got one. Where the result
   * can be looked for, `write` does so with `untilKnown`. A screen that shows the wait itself gives no message, and
   * has no overlay.
   */
  async untilAnswered<T>(write: () => Promise<T>, message?: string): Promise<T> {
    const before = signOuts();
    const answer = write();
    const waiting = { over: false };
    const end = () => void (waiting.over = true);
    answer.then(end, end);
    await (message === undefined ? waitedFor(answer) : this.during(() => answer, message)).catch(() => {
      if (!waiting.over && signOuts() === before) void this.toast.customToast('primaryToast', lateText);
    });
    try {
      // By then the HTTP client has given up, and a lost answer was looked for.
      return await waitedFor(answer, longestWrite);
    } catch (reason) {
      if (signOuts() !== before) return dropped();
      throw reason;
    }
  }

  private async show(
    waiting: { over: boolean },
    message?: string,
  ): Promise<HTMLIonLoadingElement | undefined> {
    const loadingController = await this.loadingController();
    if (waiting.over) return undefined;
    // With a focus trap, an overlay that closes while a sheet closes would leave the page locked behind both.
    const options = { message, focusTrap: false };
    const overlay = await loadingController.create(options);
    // Coming after the answer, it would only take the focus from what the customer does next.
    if (waiting.over) return void overlay.remove();
    await overlay.present();
    return overlay;
  }
}
