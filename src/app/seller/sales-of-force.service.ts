import { Injectable } from '@angular/core';
import { ModalController } from '../shell/core/modal-controller';
import { openModal } from '../shell/core/open-modal';

/** Sales of a salesperson to the companies that he looks after. */
@Injectable({ providedIn: 'root' })
export class SalesOfForceService {
  constructor(private readonly modalController: ModalController) {}

  /** Shows the customers to choose from; what follows a choice is the picker's business. */
  async callCustomerModal(): Promise<void> {
    const { CustomerModal } = await import('./customer/customer.modal');
    await openModal(this.modalController, { component: CustomerModal, cssClass: 'customer-list-modal' });
  }
}
