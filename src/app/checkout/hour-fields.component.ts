import { Component, computed, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { addIcons } from 'ionicons';
import { timeOutline } from 'ionicons/icons';
import { HapticsService } from '../device/haptics.service';
import type { MarketSchedule } from '../markets/market.model';
import { generateInitialScheduleRange, type HourChoice, withStart } from './delivery-hours';

addIcons({ timeOutline });

/** From which hour to which a delivery shall come. */
@Component({
  selector: 'app-hour-fields',
  imports: [IonIcon, IonSelect, IonSelectOption],
  template: `
    @let hours = choice();
    <!-- A saved hour is shown even when it isn't on offer. -->
    <ion-select
      class="v-field"
      labelPlacement="stacked"
      okText="Ok"
      cancelText="Voltar"
      [value]="hours.start"
      [selectedText]="hours.start"
      [disabled]="disabled()"
      (ionChange)="initialScheduleChange($event.detail.value ?? hours.start)"
    >
      <span slot="label">A partir das:</span>
      @for (hour of initialList(); track hour) {
        <ion-select-option [value]="hour">{{ hour }}</ion-select-option>
      }
    </ion-select>
    <ion-icon name="time-outline" aria-hidden="true" />
    <ion-select
      class="v-field"
      labelPlacement="stacked"
      okText="Ok"
      cancelText="Voltar"
      [value]="hours.end"
      [selectedText]="hours.end || '-'"
      [disabled]="disabled()"
      (ionChange)="endScheduleChange($event.detail.value ?? hours.end)"
    >
      <span slot="label">Até as:</span>
      <ion-select-option value="">-</ion-select-option>
      @for (hour of hours.endList; track hour) {
        <ion-select-option [value]="hour">{{ hour }}</ion-select-option>
      }
    </ion-select>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-2);
    }
    :host ion-select.v-field {
      --padding-end: var(--v-2);
      flex: 1 1 7.5rem;
      min-width: 0;
      width: auto;
    }
    ion-icon {
      color: var(--v-ink-3);
      font-size: 20px;
    }
  `,
})
export class HourFieldsComponent {
  readonly store = input.required<MarketSchedule>();
  readonly choice = model.required<HourChoice>();
  readonly disabled = input(false);

  protected readonly initialList = computed(() => generateInitialScheduleRange(this.store()));

  constructor(private readonly haptics: HapticsService) {}

  protected initialScheduleChange(start: string): void {
    this.haptics.notification('success');
    this.choice.update((choice) => withStart(choice, start, this.store()));
  }

  protected endScheduleChange(end: string): void {
    this.choice.update((choice) => ({ ...choice, end }));
  }
}
