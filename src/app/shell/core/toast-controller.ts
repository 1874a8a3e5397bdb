import { injectAsync, onIdle } from '@angular/core';

/** Toasts are drawn by code that comes when the first screen is at rest, or sooner when one is due. */
export const injectToastController = () =>
  injectAsync(() => import('@ionic/angular/toast-controller').then((m) => m.ToastController), {
    prefetch: onIdle,
  });
