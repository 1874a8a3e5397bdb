/*
 * Lets a salesperson pick a wholesale customer and settles which distribution centre serves the
 * sale. The modal works in two ways: with a store given, it lists the customers of that centre and
 * answers with the customer alone; without one, it lists them all and finds the centre after the
 * tap, asking in a second modal if needed. Both the list and the centres come from a single read
 * of the sale profile, which is fetched anew when the stored one doesn't fit wholesale.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, input, resource } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { homeOutline } from 'ionicons/icons';
import { customerFields } from '../../account/user-fields';
import type { DistributionCenter, ExternalSaleProfile, SellerCustomer } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import type { MarketId } from '../../markets/market.model';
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
  /** The store of the sale, where that is settled. A centre sells only to the customers whom it serves. */
  readonly store = input<MarketId>();

  protected readonly external_profile = resource({ loader: () => waitedFor(this.readProfile()) });
  protected readonly customers = computed(() => {
    const profile = valueOf(this.external_profile);
    const all = innerRecordsOf<SellerCustomer>(profile?.customer, 'id', 'document', customerFields);
    // Both ids are compared as text, so a store given as 12 matches a centre stored as '12'.
    // Without a store the text is 'undefined', which matches no real id.
    const center = profile?.seller?.market_list?.find(({ id }) => String(id) === String(this.store()));
    // If no centre was found, the list stays unfiltered.
    return center ? all.filter((customer) => serves(center, customer)) : all;
  });
  private readonly choosing = oneAtATime();

  constructor(
    private readonly modalController: ModalController,
    private readonly userService: UserService,
  ) {}

  static open(modals: ModalController): Promise<WholesaleChoice | undefined> {
    return openModal(modals, { component: CustomerModal, cssClass: 'customer-list-modal' });
  }

  /** Asks only for whom he sells in this store. Undefined when he closes the list without a choice. */
  static async openFor(modals: ModalController, store: MarketId): Promise<SellerCustomer | undefined> {
    // Only the customer is read from the answer. The dismiss action carries none, so it gives
    // undefined just like closing without data.
    const choice = await openModal<{ customer?: SellerCustomer }>(modals, {
      component: CustomerModal,
      componentProps: { store },
      cssClass: 'customer-list-modal',
    });
    return choice?.customer;
  }

  /**
   * Closes the modal once the centre is settled. A customer with the centres [5] of a salesperson
   * who has 5 and 8 is taken at once, while one with [5, 8] leads to the second modal.
   */
  protected selectCustomer(customer: SellerCustomer): Promise<void> {
    return this.choosing.run(async () => {
      // The centre is already known to whoever opened the modal with a store, so none is passed
      // on.
      if (this.store() !== undefined) return this.choose(customer);
      const centers = this.external_profile.value()?.seller?.market_list ?? [];
      // Only the salesperson's own centres count, so others in the customer's record are never
      // offered.
      const serving = centers.filter((center) => serves(center, customer));
      if (serving.length === 1) return this.choose(customer, serving[0]);
      const center = await DistributionCenterModal.open(this.modalController, serving);
      // The answer carries a copy of the customer that names just the chosen centre, and the
      // record in the list keeps all of its own. If the second modal is closed without a choice,
      // this one stays open for another try.
      if (center) await this.choose({ ...customer, distributions_center: [center.id] }, center);
    });
  }

  protected async dismiss(): Promise<void> {
    await this.modalController.dismiss({ action: 'dismiss' } satisfies WholesaleChoice);
  }

  private async choose(customer: SellerCustomer, center?: DistributionCenter): Promise<void> {
    await this.modalController.dismiss({ action: 'customer_selected', customer, center });
  }

  /**
   * Returns the stored profile only if at least one of its centres serves at least one of its
   * customers. With no profile, no centres or no customers there can be no such pair, so each of
   * these cases leads to a fresh read.
   */
  private async readProfile(): Promise<ExternalSaleProfile | null> {
    const stored = await this.userService.getUserExternalProfileStorage();
    // A profile that was stored in another kind of store may lack the customers, or list ordinary stores in place of centres.
    const customers = innerRecordsOf<SellerCustomer>(stored?.customer, 'id', 'document', customerFields);
    const listed = stored?.seller?.market_list ?? [];
    if (listed.some((center) => customers.some((customer) => serves(center, customer)))) return stored;
    // The two requests don't depend on each other and run side by side. If either fails, the whole
    // read fails and nothing is stored, so a new profile is never kept with customers missing.
    const [profile, newest] = await Promise.all([
      this.userService.getExternalProfile(0),
      this.userService.getSellerCustomer(),
    ]);
    return this.userService.keepExternalProfile(profile, newest);
  }
}

/**
 * Takes a single id as well as a list: 7 becomes ['7'] and [7, 8] becomes ['7', '8'], as flat
 * opens one level of nesting. Comparing as text lets numbers and strings match.
 */
function serves(center: DistributionCenter, { distributions_center }: SellerCustomer): boolean {
  // A customer whom no centre serves may come without the list.
  return [distributions_center].flat().map(String).includes(String(center.id));
}
