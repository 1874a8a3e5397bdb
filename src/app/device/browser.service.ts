import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { sleep } from './sleep';

/** Opens web pages that aren't the app's own. */
@Injectable({ providedIn: 'root' })
export class BrowserService {
  /** Leaves the app: the phone chooses its browser or the app that the address belongs to. */
  async openOutside(url: string): Promise<void> {
    if (!isWebAddress(url)) return;
    if (!Capacitor.isNativePlatform()) return openTab(url);
    const { InAppBrowser } = await import('@capacitor/inappbrowser');
    await InAppBrowser.openInExternalBrowser({ url });
  }

  /** Shows a document over the app, without its address and with a bar to close it. */
  async openInApp(url: string): Promise<void> {
    if (!isWebAddress(url)) return;
    if (!Capacitor.isNativePlatform()) return openTab(url);
    const { DefaultWebViewOptions, InAppBrowser } = await import('@capacitor/inappbrowser');
    const { android, iOS } = DefaultWebViewOptions;
    const options = {
      ...DefaultWebViewOptions,
      showURL: false,
      closeButtonText: 'Fechar',
      // Android shows every page whole, and lets nobody come closer unless told so.
      android: { ...android, allowZoom: true },
      iOS: { ...iOS, allowOverScroll: false, enableViewportScale: true },
    };
    await InAppBrowser.openInWebView({ url, options });
  }

  /**
   * Shows the page until it leads to an address that begins with `back`, and answers that address; nothing
   * when the customer closes it first. To be called in the tap itself: a browser allows a pop-up only then.
   */
  async visitUntil(url: string, back: string): Promise<string | undefined> {
    if (!isWebAddress(url)) return undefined;
    return Capacitor.isNativePlatform() ? visitInApp(url, back) : visitInPopUp(url, back);
  }
}

async function visitInApp(url: string, back: string): Promise<string | undefined> {
  const { DefaultWebViewOptions, InAppBrowser } = await import('@capacitor/inappbrowser');
  let end: (address?: string) => void;
  const ended = new Promise<string | undefined>((resolve) => (end = resolve));
  const listeners = await Promise.all([
    InAppBrowser.addListener('browserClosed', () => end()),
    InAppBrowser.addListener('browserPageNavigationCompleted', (page) => {
      if (page.url?.startsWith(back)) end(page.url);
    }),
  ]);
  try {
    // The page must not remember who signed in there last, and the customer needs a way back to the app.
    const options = {
      ...DefaultWebViewOptions,
      clearCache: true,
      clearSessionCache: true,
      showURL: false,
      showToolbar: true,
      closeButtonText: 'Voltar',
    };
    await InAppBrowser.openInWebView({ url, options });
    const address = await ended;
    if (address) InAppBrowser.close().catch(() => console.warn('The in-app browser was closed already'));
    return address;
  } finally {
    for (const listener of listeners) void listener.remove();
  }
}

/** A pop-up tells its address only while that is of the page's own origin, so `back` has to be. */
async function visitInPopUp(url: string, back: string): Promise<string | undefined> {
  const popUp = window.open(url, '_blank', 'popup,width=420,height=640');
  if (!popUp) throw new Error('The browser allows no pop-up');
  while (!popUp.closed) {
    const address = addressOf(popUp);
    if (address?.startsWith(back)) {
      popUp.close();
      return address;
    }
    await sleep(100);
  }
  return undefined;
}

function addressOf(popUp: Window): string | undefined {
  try {
    return popUp.location.href;
  } catch {
    return undefined;
  }
}

/** Addresses come from servers and messages: one that runs a script or opens a file isn't followed. */
function isWebAddress(url: string): boolean {
  return /^https?:\/\//i.test(url);
}

function openTab(url: string): void {
  window.open(url, '_blank', 'noopener');
}
