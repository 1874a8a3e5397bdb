import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { PlatformService } from './platform.service';

/** The service that brings messages to the phone while the app is closed. A browser has none. */
@Injectable({ providedIn: 'root' })
export class PushService {
  constructor(private readonly platform: PlatformService) {}

  /** The id by which the push service knows this phone. */
  async playerId(): Promise<string> {
    if (!this.platform.isPhone) throw new Error('A browser gets no push messages');
    const { default: OneSignal } = await import('onesignal-cordova-plugin');
    OneSignal.initialize(settings.pushAppId);
    const id = await OneSignal.User.pushSubscription.getIdAsync();
    if (!id) throw new Error('This phone is not registered for push messages');
    return id;
  }
}
