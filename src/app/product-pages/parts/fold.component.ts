/*
 * Puts a heading on a button that shows or hides the content placed inside the component. A single
 * signal drives the arrow, the aria-expanded state and the hidden attribute, so the three can't
 * disagree.
 */
import { Component, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline, chevronUpOutline } from 'ionicons/icons';

addIcons({ chevronDownOutline, chevronUpOutline });

/** A section of a page that a tap on its heading closes and opens again. */
@Component({
  selector: 'app-fold',
  imports: [IonIcon],
  template: `
    <h2>
      <button type="button" class="v-plain v-row" [attr.aria-expanded]="open()" (click)="open.set(!open())">
        <span class="v-grow">{{ heading() }}</span>
        <ion-icon [name]="open() ? 'chevron-up-outline' : 'chevron-down-outline'" aria-hidden="true" />
      </button>
    </h2>
    <div class="v-muted" [hidden]="!open()"><ng-content /></div>
  `,
  styles: `
    :host {
      display: block;
      border-top: 1px solid var(--v-line);
    }
    h2 {
      font: var(--v-bold) var(--v-t-lead) / var(--v-l-lead) var(--v-font);
    }
    button {
      width: 100%;
      min-height: var(--v-control);
    }
  `,
})
export class FoldComponent {
  readonly heading = input.required<string>();

  /**
   * Starts open. Closing only sets hidden on the wrapper: the content stays in the DOM and keeps
   * its state.
   */
  protected readonly open = signal(true);
}
