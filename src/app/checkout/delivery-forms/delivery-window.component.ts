import { Component, effect, input, untracked } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { hoursOf } from '../delivery-hours';
import { HourFieldsComponent } from '../hour-fields.component';
import type { OrderDraft } from '../order-draft';

/** Between which hours a store that books its deliveries shall come. */
@Component({
  selector: 'app-delivery-window',
  imports: [HourFieldsComponent, IonSkeletonText, IonToggle, LoadFailedComponent],
  templateUrl: './delivery-window.component.html',
  styles: `
    ion-skeleton-text {
      --border-radius: var(--v-r-card);
      height: 11.5rem;
    }
  `,
})
export class DeliveryWindowComponent {
  readonly order = input.required<OrderDraft>();

  constructor() {
    effect(() => {
      const order = this.order();
      const choice = order.hourChoice();
      const schedule = order.reads.newestSchedule();
      if (!choice || !schedule) return;
      const hours = hoursOf(choice, schedule.hours);
      untracked(() => order.chooseWindow({ ...order.scheduleData(), ...hours }));
    });
  }

  protected selectHourPreference(notHavehourPreference: boolean): void {
    this.order().chooseWindow({ ...this.order().scheduleData(), notHavehourPreference });
  }
}
