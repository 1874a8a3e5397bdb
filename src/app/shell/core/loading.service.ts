import { Injectable, injectAsync, onIdle } from '@angular/core';
import { logFailure } from './log-failure';
import { dropped, PersonalDataService, signOuts } from './personal-data.service';
import { waitedFor } from './waited-for';
import { within } from './within';

/** In milliseconds. */
const unnoticed = 150;

/** The overlay of a customer who must wait for an answer. It outlives neither the work nor its limit. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly loadingController = injectAsync(
    () => import('@ionic/angular/loading-controller').then((m) => m.LoadingController),
    { prefetch: onIdle },
  );

  constructor(private readonly personalData: PersonalDataService) {}

  /**
   * Rejects as unanswered after the longest wait. The work can't be called back, so it only asks: what its
   * answer changes on the screen comes after this call.
   */
  async during<T>(work: () => Promise<T>, message?: string): Promise<T> {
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
    const leaving = this.personalData.forgotten$.subscribe(() => void hide());
    try {
      return await waitedFor(work());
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
