/*
 * Presents a single recurring purchase with its fees and total, all derived from the purchase it
 * is given. It changes nothing itself: it reports the customer's wish to its parent, which asks,
 * calls the server and hands down the new purchase.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { calendarOutline, trashOutline } from 'ionicons/icons';
import type { RecurringPurchase } from '../../checkout/recurring-purchase.service';
import { OrderDatePipe } from '../../orders/order-date.pipe';
import { OrderPictureComponent } from '../../orders/order-picture.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { PictureDirective } from '../../shell/widgets/picture.directive';
import { totalPaid } from './total-paid';

// `ion-icon` finds these by name only after they are registered, hence at load time.
addIcons({ calendarOutline, trashOutline });

/** One recurring purchase; opened, it lets the customer take products out or end it. */
@Component({
  selector: 'app-recurring-purchase',
  imports: [IonButton, IonIcon, NumberToBRLPipe, OrderDatePipe, OrderPictureComponent, PictureDirective],
  templateUrl: './recurring-purchase.component.html',
  styleUrl: './recurring-purchase.component.scss',
})
export class RecurringPurchaseComponent {
  readonly purchase = input.required<RecurringPurchase>();
  /**
   * Carries no id, for the parent knows which purchase it bound.
   */
  readonly cancelled = output();
  /** With the product's id. */
  readonly removed = output<number>();

  protected readonly expanded = signal(false);
  /**
   * An amount may come as text: '5.00' becomes 5, and null becomes 0.
   */
  protected readonly fees = computed(() => [
    { title: 'Taxa de serviço', amount: Number(this.purchase().origin_service_tax) },
    { title: 'Taxa de entrega', amount: Number(this.purchase().origin_delivery_tax) },
  ]);
  protected readonly totalPaid = computed(() => totalPaid(this.purchase()));
}
