import { Injectable } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

/** The phone's own back button. */
@Injectable({ providedIn: 'root' })
export class BackButtonService {
  /** The pages have their own ways back. */
  disable(): void {
    // A listener, even one that does nothing, takes the place of what the phone would do by itself.
    if (Capacitor.isNativePlatform()) void App.addListener('backButton', () => undefined);
  }
}
