import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Haptics, NotificationType } from '@capacitor/haptics';

const notifications = { success: NotificationType.Success };

/** Lets the customer feel that a tap counted. Other machines than phones stay still. */
@Injectable({ providedIn: 'root' })
export class HapticsService {
  notification(type: keyof typeof notifications): void {
    if (Capacitor.isNativePlatform()) void Haptics.notification({ type: notifications[type] });
  }
}
