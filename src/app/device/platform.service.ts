import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';

@Injectable({ providedIn: 'root' })
export class PlatformService {
  readonly isAndroid = Capacitor.getPlatform() === 'android';
  readonly isIos = Capacitor.getPlatform() === 'ios';
  /** The number by which an order names the system. A registration has numbers of its own. */
  readonly orderCode: 1 | 2 = this.isIos ? 2 : 1;
  /** On a phone, and not in a plain browser. */
  readonly isPhone = Capacitor.isNativePlatform();
}
