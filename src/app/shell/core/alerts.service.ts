import { Injectable } from '@angular/core';
import { timeToRead } from './time-to-read';
import { injectToastController } from './toast-controller';
import type { ToastStyle } from './toast.service';

/** A plain message that the customer can close. */
@Injectable({ providedIn: 'root' })
export class AlertsService {
  private readonly shown = new Set<string>();

  private readonly toastController = injectToastController();

  /** Several requests may fail for one reason: what is on the screen already isn't said again. */
  async showToast(message: string, style: ToastStyle = 'primaryToast'): Promise<void> {
    if (this.shown.has(message)) return;
    this.shown.add(message);
    const toastController = await this.toastController();
    const toast = await toastController.create({
      message,
      position: 'top',
      duration: Math.max(3000, timeToRead(message)),
      translucent: true,
      cssClass: [style, 'customToastTop'],
      buttons: [{ text: 'Fechar', role: 'cancel' }],
    });
    void toast.onDidDismiss().then(() => this.shown.delete(message));
    void toast.present();
  }
}
