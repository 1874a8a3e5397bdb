import { Injectable } from '@angular/core';
import { AppStoreService } from '../../device/app-store.service';
import { PageService } from '../../device/page.service';
import { PlatformService } from '../../device/platform.service';
import { settings } from '../../../settings/settings';
import { HttpService } from './http.service';
import { isOutdated } from './is-outdated';

/** Knows whether the servers still work with the installed app. */
@Injectable({ providedIn: 'root' })
export class VersionService {
  private needed?: Promise<boolean>;

  constructor(
    private readonly http: HttpService,
    private readonly platform: PlatformService,
    private readonly appStore: AppStoreService,
    private readonly page: PageService,
  ) {}

  /** Three numbers joined by dots. */
  getMinimalVersion(): Promise<string> {
    const kind = this.platform.isAndroid ? 'android' : 'ios';
    return this.http.get<string>(`${settings.apiUrl}/${kind}-minimal-version`);
  }

  /** Whether the customer must update first. Asked once for all who want to know; no answer means no. */
  needUpdateVersion(): Promise<boolean> {
    this.needed ??= this.compare().catch(() => false);
    return this.needed;
  }

  private async compare(): Promise<boolean> {
    // The first screen comes first.
    await this.page.idle();
    return isOutdated(...(await Promise.all([this.appStore.installedVersion(), this.getMinimalVersion()])));
  }
}
