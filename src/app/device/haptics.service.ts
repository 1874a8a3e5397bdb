import { Injectable } from '@angular/core';
import { Haptics, ImpactStyle, NotificationType } from '@capacitor/haptics';

const notifications = { success: NotificationType.Success };

/** Lets the customer feel that a tap counted. Machines that can't just stay still. */
@Injectable({ providedIn: 'root' })
export class HapticsService {
  notification(type: keyof typeof notifications): void {
    void Haptics.notification({ type: notifications[type] }).catch(() => undefined);
  }

  light(): void {
    void Haptics.impact({ style: ImpactStyle.Light }).catch(() => undefined);
  }
}
