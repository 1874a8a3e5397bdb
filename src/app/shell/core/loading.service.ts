import { Injectable, injectAsync, onIdle } from '@angular/core';
import { logFailure } from './log-failure';
import { ToastService } from './toast.service';
import { longestWrite, waitedFor } from './waited-for';
import { within } from './within';

/** In milliseconds: a shorter wait needs no overlay, not even one that can't be seen yet. */
const unnoticed = 150;

const lateText = 'Está demorando mais que o normal. Aguarde antes de tentar de novo.';

/**
 * The overlay that keeps a customer from tapping on while he waits for an answer: `during` for a read,
 * `unlessSoon` for a read that is mostly there at once, `untilAnswered` for a write. Each answers what the
 * work answers.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly loadingController = injectAsync(
    () => import('@ionic/angular/loading-controller').then((m) => m.LoadingController),
    { prefetch: onIdle },
  );

  constructor(private readonly toast: ToastService) {}

  /**
   * For a read. After the longest wait it rejects as unanswered, but the read itself goes on and may still
   * end: what the answer changes on the screen is to be done after this call, not in `work`.
   */
  async during<T>(work: () => Promise<T>, message?: string): Promise<T> {
    const waiting = { isOver: false };
    // Made beside the work, not before it: an answer that is there sooner needs no overlay.
    const overlay = this.show(waiting, message).catch(logFailure('Overlay'));
    try {
      return await waitedFor(work());
    } finally {
      waiting.isOver = true;
      await (await overlay)?.dismiss();
    }
  }

  /** For a read that is mostly there at once: then no overlay takes the focus. */
  async unlessSoon<T>(work: Promise<T>, message?: string): Promise<T> {
    const soon = await within(
      unnoticed,
      work.then((value) => ({ value })),
    );
    return soon ? soon.value : this.during(() => work, message);
  }

  /**
   * For a write. The server may carry it out however late it answers, so the longest wait ends the overlay
   * and not the call: the customer is told that the answer is late, and the call still ends with it. After a
   * failure, `failureText` tells a refusal from a missing answer. Where the result can be looked up, `write`
   * does so with `untilKnown`. A screen that shows the wait itself gives no message, and gets no overlay.
   */
  async untilAnswered<T>(write: () => Promise<T>, message?: string): Promise<T> {
    const answer = write();
    const waiting = { isOver: false };
    const end = () => {
      waiting.isOver = true;
    };
    answer.then(end, end);
    try {
      await (message === undefined ? waitedFor(answer) : this.during(() => answer, message));
    } catch {
      if (!waiting.isOver) void this.toast.customToast('primaryToast', lateText);
    }
    // After `longestWrite` the HTTP client has given up, and `untilKnown` has looked for a lost answer.
    return waitedFor(answer, longestWrite);
  }

  /** Undefined when the wait was over before the overlay could show. */
  private async show(
    waiting: { isOver: boolean },
    message?: string,
  ): Promise<HTMLIonLoadingElement | undefined> {
    const loadingController = await this.loadingController();
    if (waiting.isOver) return undefined;
    // With a focus trap, an overlay that closes while a sheet closes would leave the page locked behind both.
    // It holds taps back from its first moment until the answer, which a fading one would not: the styles let it
    // be seen a little later, so that a short wait doesn't darken the page.
    const options = { message, focusTrap: false, animated: false };
    const overlay = await loadingController.create(options);
    if (waiting.isOver) {
      // Shown after the answer, it would only take the focus from what the customer does next.
      overlay.remove();
      return undefined;
    }
    await overlay.present();
    return overlay;
  }
}
