import { injectAsync, onIdle, signal } from '@angular/core';

/** What pages with a list from a server share: they know when loading failed, and how to try again. */
export abstract class BasePage {
  readonly loadError = signal(false);

  // Fetched ahead: a lost connection would keep away the very words that tell of it.
  private readonly alertController = injectAsync(
    () => import('@ionic/angular/alert-controller').then((m) => m.AlertController),
    { prefetch: onIdle },
  );

  /** Loads the page's content once more. */
  abstract tryAgain(): void | Promise<void>;

  async showLoadingError(): Promise<void> {
    const alert = await (
      await this.alertController()
    ).create({
      header: 'Ops!',
      message:
        'Houve um problema ao tentar carregar o conteúdo, verifique sua conexão com a internet e tente novamente.',
      backdropDismiss: false,
      buttons: [
        {
          text: 'Tentar novamente',
          handler: () => {
            this.loadError.set(false);
            void this.tryAgain();
          },
        },
      ],
    });
    await alert.present();
  }
}
