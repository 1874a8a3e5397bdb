/*
 * Lets a salesperson set the hours for a delivery or say that there is no preference, and closes
 * with the resulting window. The store's hours come from the schedule in `CheckoutReads`, and the
 * choice starts from the window the order already has. Until both are there, the sheet shows a
 * placeholder, a retry or a note instead of the fields. The button for no preference is there in
 * each of these states, so a failed read doesn't block the answer.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { CheckoutReads } from '../checkout-reads';
import { hoursOf, keptChoice } from '../delivery-hours';
import { HourFieldsComponent } from '../hour-fields.component';
import type { DeliveryWindow } from '../order.model';

/** Asks a salesperson between which hours his customer receives. The hours saved for himself don't count. */
@Component({
  selector: 'app-schedule-hour-modal',
  imports: [
    ButtonComponent,
    ButtonEmptyComponent,
    HourFieldsComponent,
    IonSkeletonText,
    LoadFailedComponent,
    SheetComponent,
  ],
  template: `
    @let hours = store();
    @let chosen = choice();
    <app-sheet heading="Você tem preferência para receber seu pedido dentro de quais horários?">
      <div class="v-stack">
        @if (hours && chosen) {
          <app-hour-fields [store]="hours" [choice]="chosen" (choiceChange)="choice.set($event)" />
          <vendaro-button action="Continuar" (click)="answer({ notHavehourPreference: false })" />
        } @else if (reads().schedule.isLoading()) {
          <ion-skeleton-text [animated]="true" />
        } @else if (reads().schedule.error()) {
          <app-load-failed (retry)="reads().schedule.reload()" />
        } @else {
          <p class="v-muted">Esta loja não tem horários de entrega para escolher.</p>
        }
        <vendaro-button-empty
          action="Sem preferência de horário"
          (click)="answer({ notHavehourPreference: true })"
        />
      </div>
    </app-sheet>
  `,
  styles: `
    ion-skeleton-text {
      --border-radius: var(--v-r-control);
      height: 7.5rem;
    }
  `,
})
export class ScheduleHourModal {
  readonly reads = input.required<CheckoutReads>();
  /**
   * The window the order holds at opening. Edits in the sheet go to `choice` and leave this as it
   * is.
   */
  readonly chosen = input.required<DeliveryWindow>();

  /**
   * Undefined as long as there is no schedule, which also leaves `choice` undefined and keeps the
   * fields away.
   */
  protected readonly store = computed(() => this.reads().newestSchedule()?.hours);
  /**
   * The fields can write to it, yet it is worked out anew from `chosen` when the store's hours
   * change. An edit made before such a change is replaced, so that a choice isn't carried over to
   * hours it wasn't made for.
   */
  protected readonly choice = linkedSignal(() => {
    const store = this.store();
    return store && keptChoice(store, this.chosen());
  });

  constructor(private readonly modalController: ModalController) {}

  /**
   * Resolves to undefined when the sheet is closed without either button, which the caller has to
   * tell apart from "no preference".
   */
  static open(
    modals: ModalController,
    componentProps: { reads: CheckoutReads; chosen: DeliveryWindow },
  ): Promise<DeliveryWindow | undefined> {
    return openModal(modals, {
      component: ScheduleHourModal,
      componentProps,
      cssClass: 'schedule-hour-modal',
    });
  }

  /**
   * Both buttons end here and differ only in the flag. With no preference the window still carries
   * the hours of the current choice, or two empty texts if there is no schedule, so the flag and
   * not the hours tells what was answered.
   */
  protected async answer(preference: Pick<DeliveryWindow, 'notHavehourPreference'>): Promise<void> {
    const store = this.store();
    const choice = this.choice();
    const hours = store && choice ? hoursOf(choice, store) : { delivery_starts_at: '', delivery_ends_at: '' };
    await this.modalController.dismiss({ ...hours, ...preference });
  }
}
