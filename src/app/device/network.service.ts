import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';

/** Whether the machine is on any network. That a server answers is another matter. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  async isOffline(): Promise<boolean> {
    if (!Capacitor.isNativePlatform()) return !navigator.onLine;
    const { Network } = await import('@capacitor/network');
    return (await Network.getStatus()).connectionType === 'none';
  }
}
