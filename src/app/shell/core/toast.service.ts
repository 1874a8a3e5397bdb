import { Injectable } from '@angular/core';
import { timeToRead } from './time-to-read';
import { injectToastController } from './toast-controller';

export type ToastStyle = 'primaryToast' | 'errorToast' | 'successToast';

/** For a failure that has no words of its own. */
export const somethingWentWrong = 'Ops! Algo deu errado, tente novamente!';

/** The duration of a text that can be read nowhere else. */
export const untilClosed = 0;

/** Tells the customer a result or an error, in the app's own look. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  private readonly toastController = injectToastController();
  private newest?: HTMLIonToastElement;

  async customToast(
    style: ToastStyle = 'primaryToast',
    message = '',
    position: 'top' | 'middle' | 'bottom' = 'top',
    duration = 4000,
    withoutMarginTop = false,
  ): Promise<void> {
    const cssClass = [style, 'customToastTop'];
    if (withoutMarginTop) cssClass.push('withoutMarginTop');
    const toastController = await this.toastController();
    const toast = await toastController.create({
      message,
      position,
      // One of 0 stays until it is closed.
      duration: duration && Math.max(duration, timeToRead(message)),
      cssClass,
      buttons: duration === untilClosed ? [{ text: 'Fechar', role: 'cancel' }] : [],
    });
    this.newest = toast;
    void toast.present();
  }

  /** Takes the newest toast away before its time, where it says this. */
  async withdraw(message: string): Promise<void> {
    if (this.newest?.message === message) await this.newest.dismiss();
  }
}
