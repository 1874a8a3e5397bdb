/*
 * Lets a salesperson choose the address and the hours for a sale by bank slip, each in a sheet of
 * its own. The sheets only answer: this component writes what they return to the order draft, and
 * a sheet closed without an answer leaves the draft as it was.
 */
import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { alertCircle, locationOutline, refreshOutline, timeOutline } from 'ionicons/icons';
import { areaLine, joined, streetLine } from '../../location/address-lines';
import type { Address } from '../../location/location.model';
import { ModalController } from '../../shell/core/modal-controller';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import type { OrderDraft } from '../order-draft';
import { CustomerAddresses } from './customer-addresses';

addIcons({ alertCircle, locationOutline, refreshOutline, timeOutline });

/** Where and when a salesperson's customer receives a sale by bank slip. A pick-up names his address too. */
@Component({
  selector: 'app-select-salesforce-delivery',
  imports: [IonIcon, IonSkeletonText, LoadFailedComponent],
  templateUrl: './select-salesforce-delivery.component.html',
  styleUrl: '../step.scss',
  styles: ':host { display: contents }',
})
export class SelectSalesforceDeliveryComponent {
  readonly order = input.required<OrderDraft>();

  /**
   * `CustomerAddresses` isn't provided in root, so a component or route above has to provide it.
   * The sheet gets this same instance, so what is added there shows here too.
   */
  constructor(
    protected readonly addresses: CustomerAddresses,
    private readonly modalController: ModalController,
  ) {}

  protected addressText(address: Address): string {
    return joined([streetLine(address), areaLine(address)], ' - ');
  }

  /**
   * The sheet's code is imported on demand, at the first tap.
   */
  protected async callCustomerAddressModal(): Promise<void> {
    const { CustomerAddressModal } = await import('./customer-address.modal');
    const address = await CustomerAddressModal.open(this.modalController, this.addresses);
    if (address) this.order().chooseBilletAddress(address);
  }

  protected async callScheduleModal(): Promise<void> {
    const { ScheduleHourModal } = await import('./schedule-hour.modal');
    const { reads, scheduleData } = this.order();
    // The current window is read only after the import, so the sheet starts from the latest one.
    const window = await ScheduleHourModal.open(this.modalController, { reads, chosen: scheduleData() });
    if (window) this.order().chooseWindow(window);
  }
}
