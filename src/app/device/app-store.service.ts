import { Injectable } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { version } from '../../../package.json';
import { settings } from '../../settings/settings';
import { BrowserService } from './browser.service';

/** The installed app and its page in the phone's store. */
@Injectable({ providedIn: 'root' })
export class AppStoreService {
  constructor(private readonly browser: BrowserService) {}

  /** Such as "2.13.5". */
  async installedVersion(): Promise<string> {
    return Capacitor.isNativePlatform() ? (await App.getInfo()).version : version;
  }

  openStorePage(): Promise<void> {
    return this.browser.openOutside(
      Capacitor.getPlatform() === 'ios'
        ? `https://apps.apple.com/app/id${settings.appStoreId}`
        : `https://play.google.com/store/apps/details?id=${settings.playStoreId}`,
    );
  }
}
