import { Injectable } from '@angular/core';
import { SplashScreen } from '@capacitor/splash-screen';

/** The picture that covers the app while it starts. */
@Injectable({ providedIn: 'root' })
export class SplashScreenService {
  /** Takes the picture away once a page has something to show; comes true when the page has. */
  hideOverFirstPage(): Promise<void> {
    return new Promise((resolve) => {
      const watch = setInterval(() => {
        if (!pageHasContent()) return;
        clearInterval(watch);
        setTimeout(() => void SplashScreen.hide(), 1000);
        resolve();
      }, 100);
    });
  }
}

function pageHasContent(): boolean {
  return [...document.querySelectorAll('ion-content')].some(({ offsetHeight }) => offsetHeight > 0);
}
