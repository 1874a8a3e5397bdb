import { TitleCasePipe } from '@angular/common';
import { Component, computed, resource } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { homeOutline } from 'ionicons/icons';
import { customerFields } from '../../account/user-fields';
import type { DistributionCenter, ExternalSaleProfile, SellerCustomer } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { innerRecordsOf } from '../../shell/core/records-of';
import { waitedFor } from '../../shell/core/waited-for';
import { CustomerSearchComponent } from '../customer-search.component';
import { IcmsBadgeComponent } from '../icms-badge.component';
import { DistributionCenterModal } from './distribution-center.modal';

addIcons({ homeOutline });

type WholesaleChoice =
  | { action: 'customer_selected'; customer: SellerCustomer; center: DistributionCenter }
  | { action: 'dismiss' };

/** Asks a salesperson for whom he sells wholesale, and from which distribution centre. */
@Component({
  selector: 'app-customer-modal',
  imports: [CustomerSearchComponent, IcmsBadgeComponent, IonIcon, TitleCasePipe],
  templateUrl: './customer.modal.html',
  styleUrl: './customer.modal.scss',
})
export class CustomerModal {
  protected readonly external_profile = resource({ loader: () => waitedFor(this.readProfile()) });
  protected readonly customers = computed(() =>
    innerRecordsOf<SellerCustomer>(
      valueOf(this.external_profile)?.customer,
      'id',
      'document',
      customerFields,
    ),
  );
  private readonly choosing = oneAtATime();

  constructor(
    private readonly modalController: ModalController,
    private readonly userService: UserService,
  ) {}

  static open(modals: ModalController): Promise<WholesaleChoice | undefined> {
    return openModal(modals, { component: CustomerModal, cssClass: 'customer-list-modal' });
  }

  protected selectCustomer(customer: SellerCustomer): Promise<void> {
    return this.choosing.run(async () => {
      const centers = this.external_profile.value()?.seller?.market_list;
      if (!centers) return;
      // A customer whom no centre serves may come without the list.
      const servingIds = [customer.distributions_center].flat().map(String);
      const serving = centers.filter(({ id }) => servingIds.includes(String(id)));
      if (serving.length === 1) return this.choose(customer, serving[0]);
      const center = await DistributionCenterModal.open(this.modalController, serving);
      if (center) await this.choose({ ...customer, distributions_center: [center.id] }, center);
    });
  }

  protected async dismiss(): Promise<void> {
    await this.modalController.dismiss({ action: 'dismiss' } satisfies WholesaleChoice);
  }

  private async choose(customer: SellerCustomer, center: DistributionCenter): Promise<void> {
    await this.modalController.dismiss({
      action: 'customer_selected',
      customer,
      center,
    } satisfies WholesaleChoice);
  }

  private async readProfile(): Promise<ExternalSaleProfile | null> {
    const stored = await this.userService.getUserExternalProfileStorage();
    // A profile that was stored in another kind of store may lack the centres or the customers.
    if (Array.isArray(stored?.customer) && stored.seller?.market_list?.length) return stored;
    const [profile, customers] = await Promise.all([
      this.userService.getExternalProfile(0),
      this.userService.getSellerCustomer(),
    ]);
    return this.userService.keepExternalProfile(profile, customers);
  }
}
