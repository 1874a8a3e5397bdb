import { Injectable } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

/** The phone's own back button. */
@Injectable({ providedIn: 'root' })
export class BackButtonService {
  /** Leaves the way back to the buttons of the pages. */
  disable(): void {
    // A listener of the app takes the place of the phone's own answer.
    if (Capacitor.isNativePlatform()) void App.addListener('backButton', () => undefined);
  }
}
