import { Injectable } from '@angular/core';
import { ToastController } from '@ionic/angular/toast-controller';

export type ToastStyle = 'primaryToast' | 'errorToast' | 'successToast';

/** Tells the customer a result or an error, in the app's own look. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  constructor(private readonly toastController: ToastController) {}

  async customToast(
    style: ToastStyle = 'primaryToast',
    message = '',
    position: 'top' | 'middle' | 'bottom' = 'top',
    duration = 4000,
    withoutMarginTop = false,
  ): Promise<void> {
    const cssClass = [style, 'customToastTop'];
    if (withoutMarginTop) cssClass.push('withoutMarginTop');
    const toast = await this.toastController.create({
      message,
      position,
      duration,
      cssClass,
      animated: true,
    });
    void toast.present();
  }
}
