import { Injectable, injectAsync, onIdle } from '@angular/core';

/** The overlay of a customer who must wait for an answer. It never outlives the work, nor its limit. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly loadingController = injectAsync(
    () => import('@ionic/angular/loading-controller').then((m) => m.LoadingController),
    { prefetch: onIdle },
  );

  async during<T>(work: () => Promise<T>, message?: string, limit = 30_000): Promise<T> {
    const waiting = { over: false };
    // Made beside the work, not before it: an answer that is there sooner needs no overlay.
    const overlay = this.show(waiting, message, limit);
    try {
      return await work();
    } finally {
      waiting.over = true;
      await (await overlay)?.dismiss();
    }
  }

  private async show(
    waiting: { over: boolean },
    message: string | undefined,
    duration: number,
  ): Promise<HTMLIonLoadingElement | undefined> {
    const loadingController = await this.loadingController();
    if (waiting.over) return undefined;
    // With a focus trap, an overlay that closes while a sheet closes would leave the page locked behind both.
    const options = { message, duration, focusTrap: false };
    const overlay = await loadingController.create(options);
    await overlay.present();
    return overlay;
  }
}
