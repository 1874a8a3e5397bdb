import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';

/** The picture that covers the app while it starts. */
@Injectable({ providedIn: 'root' })
export class SplashScreenService {
  /** Takes the picture away once a page has something to show. A browser shows none. */
  hideOverFirstPage(): void {
    if (!Capacitor.isNativePlatform()) return;
    const watch = setInterval(() => {
      if (!pageHasContent()) return;
      clearInterval(watch);
      setTimeout(() => void SplashScreen.hide(), 1000);
    }, 100);
  }
}

function pageHasContent(): boolean {
  return [...document.querySelectorAll('ion-content')].some(({ offsetHeight }) => offsetHeight > 0);
}
