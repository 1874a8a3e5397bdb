import { Injectable, injectAsync } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { AppStoreService } from './app-store.service';

/** Asks the customer to rate the app in the phone's store. */
@Injectable({ providedIn: 'root' })
export class RatingPromptService {
  private readonly alertController = injectAsync(() =>
    import('@ionic/angular/alert-controller').then((m) => m.AlertController),
  );
  private asking?: Promise<void>;

  constructor(private readonly appStore: AppStoreService) {}

  /** Ends when the prompt has closed; a second tap meanwhile shows no second one. */
  requestReview(): Promise<void> {
    return (this.asking ??= this.prompt().finally(() => (this.asking = undefined)));
  }

  private async prompt(): Promise<void> {
    if (Capacitor.getPlatform() === 'android' && (await storeAsked())) return;
    const alertController = await this.alertController();
    const alert = await alertController.create({
      header: 'Está gostando do app?',
      subHeader: 'Deixe sua avaliação, para sabermos o que você está achando.',
      buttons: [
        { text: 'Não, obrigado', role: 'cancel' },
        { text: 'Lembre-me mais tarde' },
        // In the tap itself: a browser allows a new tab only then.
        { text: 'Avaliar', handler: () => void this.appStore.openStorePage() },
      ],
    });
    await Promise.all([alert.onDidDismiss(), alert.present()]);
  }
}

/** False on a phone whose store has no prompt of its own. */
async function storeAsked(): Promise<boolean> {
  try {
    const { InAppReview } = await import('@capacitor-community/in-app-review');
    await InAppReview.requestReview();
    return true;
  } catch {
    return false;
  }
}
