import { Component, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { TotalDockComponent } from '../total-dock.component';
import type { OrderDraft } from '../order-draft';

/** The customer's credit, and the term of his bank slip. */
@Component({
  selector: 'vendaro-billet',
  imports: [ButtonComponent, IonContent, TotalDockComponent],
  templateUrl: './billet.component.html',
})
export class BilletComponent {
  readonly order = input.required<OrderDraft>();
  readonly changeNextStep = output();
}
