import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';
import { sleep } from './sleep';

/** The picture that covers the app while it starts. */
@Injectable({ providedIn: 'root' })
export class SplashScreenService {
  private coversEnd = false;

  /** Covers the page before it is loaded anew, which would show white. A browser has no such picture. */
  show(): void {
    if (!Capacitor.isNativePlatform()) return;
    this.coversEnd = true;
    // The limit is for a start that fails, as at a launch.
    void SplashScreen.show({ fadeInDuration: 0, autoHide: true, showDuration: 10_000 });
  }

  /** Takes the picture away once a page has something to show, and ends then. */
  async hideOverFirstPage(): Promise<void> {
    if (!Capacitor.isNativePlatform()) return;
    while (!pageHasContent()) await sleep(100);
    await sleep(1000);
    if (!this.coversEnd) await SplashScreen.hide();
  }
}

function pageHasContent(): boolean {
  return [...document.querySelectorAll('ion-content')].some(({ offsetHeight }) => offsetHeight > 0);
}
