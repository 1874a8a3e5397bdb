import { Component, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { TotalDockComponent } from '../total-dock.component';
import type { OrderDraft } from '../order-draft';

/** What is about to be ordered or sold. */
@Component({
  selector: 'vendaro-revision',
  imports: [ButtonComponent, IonContent, TotalDockComponent],
  templateUrl: './revision.component.html',
})
export class RevisionComponent {
  readonly order = input.required<OrderDraft>();
  /** In either view: the page knows whether that is a purchase or a sale. */
  readonly doCheckout = output();
}
