import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';

interface AdvertisingInfo {
  id: string;
  isAdTrackingLimited: boolean;
}

/** The number by which advertisers know this phone, where its owner allows that. */
@Injectable({ providedIn: 'root' })
export class AdvertisingIdService {
  async getAdvertisingInfo(): Promise<AdvertisingInfo> {
    if (!Capacitor.isNativePlatform()) return { id: '', isAdTrackingLimited: true };
    const { AdvertisingId } = await import('@capacitor-community/advertising-id');
    await AdvertisingId.requestTracking();
    const { id, status } = await AdvertisingId.getAdvertisingId();
    return { id, isAdTrackingLimited: status !== 'Authorized' };
  }
}
