import { Injectable } from '@angular/core';
import { SplashScreen } from '@capacitor/splash-screen';

/** The picture that covers the app while it starts. */
@Injectable({ providedIn: 'root' })
export class SplashScreenService {
  /** Takes the picture away once a page has something to show. */
  hideOverFirstPage(): void {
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
