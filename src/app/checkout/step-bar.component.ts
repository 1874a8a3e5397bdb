/*
 * Draws the steps of a checkout as an ordered list, comparing each position with the current one.
 * It keeps no state: the parent moves it on through `current`.
 */
import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { cardOutline, checkmark, cubeOutline, documentTextOutline } from 'ionicons/icons';

addIcons({ cardOutline, checkmark, cubeOutline, documentTextOutline });

/**
 * The label also serves as the tracking key, so it has to be unique within a bar.
 */
export interface WayStep {
  label: string;
  icon: 'cube-outline' | 'card-outline' | 'document-text-outline';
}

/** A checkout's steps, in its band: done, now and to come. */
@Component({
  selector: 'app-step-bar',
  imports: [IonIcon],
  template: `
    <ol class="v-way" aria-label="Etapas">
      @for (step of steps(); track step.label) {
        @let done = $index < current();
        @let now = $index === current();
        <li [class.is-done]="done" [class.is-now]="now" [attr.aria-current]="now ? 'step' : null">
          <i><ion-icon [name]="done ? 'checkmark' : step.icon" aria-hidden="true" /></i>{{ step.label }}
        </li>
      }
    </ol>
  `,
})
export class StepBarComponent {
  /**
   * With three steps and `current` at 1, the first is done, the second is now and the third is to
   * come.
   */
  readonly steps = input.required<readonly WayStep[]>();
  /** Counted from 0. */
  readonly current = input.required<number>();
}
