import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';

/** Opens pages of others. */
@Injectable({ providedIn: 'root' })
export class BrowserService {
  /** Leaves the app: the phone chooses its browser or the app that the address belongs to. */
  async openOutside(url: string): Promise<void> {
    if (!isWebAddress(url)) return;
    if (!Capacitor.isNativePlatform()) return openTab(url);
    const { InAppBrowser } = await import('@capacitor/inappbrowser');
    await InAppBrowser.openInExternalBrowser({ url });
  }

  /** Shows the page over the app, with a bar to close it. */
  async openInApp(url: string): Promise<void> {
    if (!isWebAddress(url)) return;
    if (!Capacitor.isNativePlatform()) return openTab(url);
    const { DefaultWebViewOptions, InAppBrowser } = await import('@capacitor/inappbrowser');
    const options = { ...DefaultWebViewOptions, closeButtonText: 'Fechar' };
    await InAppBrowser.openInWebView({ url, options });
  }
}

/** Addresses come from servers and messages: one that runs a script or opens a file isn't followed. */
function isWebAddress(url: string): boolean {
  return /^https?:\/\//i.test(url);
}

function openTab(url: string): void {
  window.open(url, '_blank', 'noopener');
}
