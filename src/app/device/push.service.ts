import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { OneSignalPlugin } from 'onesignal-cordova-plugin';

/** In a browser, where no push service reaches, this event of the page opens a message; its `detail` is the data. */
const browserDoor = 'push-opened';

/** The push service's client on this phone. */
@Injectable({ providedIn: 'root' })
export class PushService {
  private opened?: (data: unknown) => void;
  private newId?: () => void;

  async init(appId: string): Promise<void> {
    (await client())?.initialize(appId);
  }

  /** Hands the data of every message that the customer opens to the handler, which replaces a former one. */
  async handleOpened(handler: (data: unknown) => void): Promise<void> {
    const first = !this.opened;
    this.opened = handler;
    if (!first) return;
    const push = await client();
    if (push) {
      push.Notifications.addEventListener('click', ({ notification }) => {
        if (notification) this.opened?.(notification.additionalData);
      });
    } else {
      window.addEventListener(browserDoor, (event) => this.opened?.((event as CustomEvent).detail));
    }
  }

  /** Calls the handler, which replaces a former one, when the push service gives this phone its id or another one. */
  async handleNewId(handler: () => void): Promise<void> {
    const first = !this.newId;
    this.newId = handler;
    if (!first) return;
    (await client())?.User.pushSubscription.addEventListener('change', ({ previous, current }) => {
      if (current.id && current.id !== previous.id) this.newId?.();
    });
  }

  /** Asks the customer whether messages may be shown. */
  async promptPermission(): Promise<void> {
    await (await client())?.Notifications.requestPermission(false);
  }

  /** Asks the customer whether the push service may know the position. */
  async promptLocation(): Promise<void> {
    (await client())?.Location.requestPermission();
  }

  /** The id by which the group's servers send messages to this phone. Rejects while the push service has none. */
  async playerId(): Promise<string> {
    const push = await client();
    if (!push) return 'browser';
    const id = await push.User.pushSubscription.getIdAsync();
    if (!id) throw new Error('This phone is not registered for push messages');
    return id;
  }
}

async function client(): Promise<OneSignalPlugin | undefined> {
  if (!Capacitor.isNativePlatform()) return undefined;
  await import('onesignal-cordova-plugin');
  return window.plugins?.OneSignal;
}
