import { Component, input } from '@angular/core';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';

/** A short text beside the element that it is about. */
@Component({
  selector: 'vendaro-notification-pop-over',
  imports: [ServerMarkupComponent],
  template: '<app-server-markup class="v-small" [markup]="text()" />',
  styles: ':host { display: block; padding: var(--v-3) }',
})
export class NotificationPopOverComponent {
  readonly text = input('');
}
