import { Injectable } from '@angular/core';
import { ModalController } from '../shell/core/modal-controller';

/** Sales of a salesperson to the companies that he looks after. */
@Injectable({ providedIn: 'root' })
export class SalesOfForceService {
  constructor(private readonly modalController: ModalController) {}

  /** Shows the customers to choose from; what follows a choice is the picker's business. */
  async callCustomerModal(): Promise<void> {
    const { CustomerModal } = await import('./customer/customer.modal');
    const modal = await this.modalController.create({
      component: CustomerModal,
      cssClass: 'customer-list-modal',
    });
    await modal.present();
  }
}
