/*
 * Lets a salesperson pick a registered customer or a sale without one, and turns that choice into
 * the answers that the caller works with. The customers are read when the modal is created, from
 * the stored profile if it has them and otherwise from the service. Each way out goes through one
 * method that closes the modal with a tagged choice, and the static opener translates the tag.
 */
import { Component, computed, resource } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, homeOutline } from 'ionicons/icons';
import type { SellerCustomer } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import type { Answers } from '../../markets/visit.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { CustomerSearchComponent } from '../customer-search.component';

// Runs once as the module loads, so the icons are known by name before the template asks for them.
addIcons({ chevronForwardOutline, homeOutline });

/**
 * The tag tells the cases apart, so a customer can only be read after the action has been checked.
 */
type CustomerChoice =
  | { action: 'customer_selected'; customer: SellerCustomer }
  /** A single sale, without a registered customer. */
  | { action: 'venda avulsa' }
  | { action: 'dismiss' };

/** Asks a salesperson for whom he buys. His customers are stored with his sale profile. */
@Component({
  selector: 'app-modal-user-dark',
  imports: [CustomerSearchComponent, IonButton, IonFooter, IonIcon],
  templateUrl: './customer-picker.modal.html',
  styleUrl: './customer-picker.modal.scss',
})
export class CustomerPickerModal {
  protected readonly read = resource({ loader: () => waitedFor(this.readCustomers()) });
  /**
   * Falls back to an empty list while there is nothing to show, so the search is given an array
   * from the start.
   */
  protected readonly customers = computed(() => valueOf(this.read) ?? []);

  constructor(
    private readonly modalController: ModalController,
    private readonly userService: UserService,
  ) {}

  /** Undefined when the salesperson closes the list without a choice. */
  static async open(modals: ModalController): Promise<Answers | undefined> {
    const choice: CustomerChoice | undefined = await openModal(modals, {
      component: CustomerPickerModal,
      cssClass: 'customer-list-modal',
    });
    if (choice?.action === 'customer_selected') return { customer: choice.customer };
    // Closing by the dismiss action and closing without any data both end as undefined, so callers
    // have a single case for no choice.
    return choice?.action === 'venda avulsa' ? { singleSale: true } : undefined;
  }

  protected selectCustomer(customer: SellerCustomer): Promise<boolean> {
    return this.answer({ action: 'customer_selected', customer });
  }

  protected vendaAvulsa(): Promise<boolean> {
    return this.answer({ action: 'venda avulsa' });
  }

  protected dismiss(): Promise<boolean> {
    return this.answer({ action: 'dismiss' });
  }

  /**
   * An array in the stored profile is used as it is, even an empty one: a salesperson without
   * customers doesn't cause a new request at each opening. Only a missing list is fetched.
   */
  private async readCustomers(): Promise<SellerCustomer[]> {
    const profile = await this.userService.getUserExternalProfileStorage();
    if (Array.isArray(profile?.customer)) return profile.customer;
    // The store has opened without them.
    const customers = await this.userService.getSellerCustomer();
    // The fetched list is put into the profile for the next opening. Without a stored profile
    // there is nothing to add it to, and the list is just returned.
    if (profile) await this.userService.keepExternalProfile(profile, customers);
    return customers;
  }

  private answer(choice: CustomerChoice): Promise<boolean> {
    return this.modalController.dismiss(choice);
  }
}
