import { Component, computed, effect, input, linkedSignal, untracked } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { addIcons } from 'ionicons';
import { timeOutline } from 'ionicons/icons';
import { HapticsService } from '../../device/haptics.service';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { firstChoice, generateInitialScheduleRange, hoursOf, withStart } from '../delivery-hours';
import type { OrderDraft } from '../order-draft';
import { valueOf } from '../read-value';

addIcons({ timeOutline });

/** Between which hours a store that books its deliveries shall come. */
@Component({
  selector: 'app-delivery-window',
  imports: [IonIcon, IonSelect, IonSelectOption, IonSkeletonText, IonToggle, LoadFailedComponent],
  templateUrl: './delivery-window.component.html',
  styles: `
    .hours {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-2);
    }
    .hours ion-select.v-field {
      --padding-end: var(--v-2);
      flex: 1 1 7.5rem;
      min-width: 0;
      width: auto;
    }
    ion-icon {
      color: var(--v-ink-3);
      font-size: 20px;
    }
    ion-skeleton-text {
      --border-radius: var(--v-r-card);
      height: 11.5rem;
    }
  `,
})
export class DeliveryWindowComponent {
  readonly order = input.required<OrderDraft>();

  private readonly schedule = computed(() => valueOf(this.order().reads.schedule));
  protected readonly initialList = computed(() => {
    const schedule = this.schedule();
    return schedule ? generateInitialScheduleRange(schedule.hours) : [];
  });
  protected readonly choice = linkedSignal(() => {
    const schedule = this.schedule();
    return schedule && firstChoice(schedule.hours, schedule.preference);
  });

  constructor(private readonly haptics: HapticsService) {
    effect(() => {
      const choice = this.choice();
      if (!choice) return;
      untracked(() => this.order().chooseWindow({ ...this.order().scheduleData(), ...hoursOf(choice) }));
    });
  }

  protected initialScheduleChange(start: string): void {
    this.haptics.notification('success');
    const schedule = this.schedule();
    this.choice.update((choice) => choice && schedule && withStart(choice, start, schedule.hours));
  }

  protected endScheduleChange(end: string): void {
    this.choice.update((choice) => choice && { ...choice, end });
  }

  protected selectHourPreference(notHavehourPreference: boolean): void {
    this.order().chooseWindow({ ...this.order().scheduleData(), notHavehourPreference });
  }
}
