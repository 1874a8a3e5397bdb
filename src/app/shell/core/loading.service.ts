import { Injectable } from '@angular/core';
import { LoadingController } from '@ionic/angular/loading-controller';

/** The overlay of a customer who must wait for an answer. It never outlives the work, nor its limit. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  constructor(private readonly loadingController: LoadingController) {}

  async during<T>(work: () => Promise<T>, message?: string, limit = 30_000): Promise<T> {
    // Shown beside the work, not before it: the answer may be there sooner than the overlay.
    const overlay = this.show(message, limit);
    try {
      return await work();
    } finally {
      await (await overlay).dismiss();
    }
  }

  private async show(message: string | undefined, duration: number): Promise<HTMLIonLoadingElement> {
    // With a focus trap, an overlay that closes while a sheet closes would leave the page locked behind both.
    const options = { message, duration, focusTrap: false };
    const overlay = await this.loadingController.create(options);
    await overlay.present();
    return overlay;
  }
}
