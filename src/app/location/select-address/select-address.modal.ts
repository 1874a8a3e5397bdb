/*
 * Offers the phone's location, a delivery address or a served city as the place to shop for.
 * Location and address go back to the opener as the modal's answer, and the opener publishes them.
 * A city takes another path: this modal closes without an answer, opens the city modal and
 * publishes the result itself. The current location is a copy of the service's state held in a
 * signal, renewed after the phone has been located.
 */
import { Component, computed, resource, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import {
  briefcaseOutline,
  homeOutline,
  locateOutline,
  locationOutline,
  swapHorizontalOutline,
} from 'ionicons/icons';
import { withNext } from '../../account/next-page';
import { UserService } from '../../account/user.service';
import { PositionService } from '../../device/position.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { joined } from '../address-lines';
import { AddressTextComponent } from '../address-text.component';
import { AddressService } from '../address.service';
import { CurrentLocationService } from '../current-location.service';
import type { Address, Location } from '../location.model';
import { nicknameIcon } from '../nickname-icon';
import { pointOf } from '../point-of';

addIcons({
  briefcaseOutline,
  homeOutline,
  locateOutline,
  locationOutline,
  swapHorizontalOutline,
});

interface AddressChoice {
  action: 'local' | 'standard';
  location: Location;
}

/** Asks for which place the customer wants to shop. */
@Component({
  selector: 'vendaro-select-address-modal',
  imports: [AddressTextComponent, IonButton, IonIcon, IonSkeletonText, LoadFailedComponent, SheetComponent],
  templateUrl: './select-address.modal.html',
  styleUrl: './select-address.modal.scss',
})
export class SelectAddressModal {
  /**
   * Taken once, when the modal is created. Later changes in the service don't reach this signal,
   * so `findPhone` sets it again.
   */
  protected readonly currentLocation = signal(this.locationService.currentLocation);
  protected readonly place = computed(() => {
    const location = this.currentLocation();
    // Only a served city has a `code`, so a location with one doesn't come from the phone and the
    // text asks to switch the location on.
    if (!location || location.code !== undefined) return 'Ative sua localização';
    // The geocoder may know neither street nor district; an empty line then gives way to the city,
    // which can itself be null.
    return joined([location.street, location.district], ', ') || location.city;
  });
  protected readonly locating = oneAtATime();

  protected readonly addresses = resource({ loader: () => waitedFor(this.readAddresses()) });
  /**
   * The address marked as default wins, else the first in the list. With an empty list, as for a
   * guest, it is undefined.
   */
  protected readonly addressDefault = computed(() => {
    const addresses = valueOf(this.addresses) ?? [];
    return addresses.find((address) => address.default) ?? addresses.at(0);
  });
  /** The list of all addresses is shown in place of the two cards. */
  protected readonly isChangingAddress = signal(false);
  protected readonly iconOf = nicknameIcon;

  constructor(
    private readonly locationService: CurrentLocationService,
    private readonly addressService: AddressService,
    private readonly userService: UserService,
    private readonly position: PositionService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly alertsService: AlertsService,
  ) {}

  static open(modals: ModalController): Promise<AddressChoice | undefined> {
    return openModal(modals, {
      component: SelectAddressModal,
      cssClass: 'market-address-modal',
    });
  }

  /**
   * A tap without a phone location only starts the search. The modal stays open with the new text,
   * and a second tap makes the choice.
   */
  protected async chooseCurrentLocation(): Promise<void> {
    const location = this.currentLocation();
    // Without a position of the phone, this is the default city.
    if (!location || location.code !== undefined) return this.locating.run(() => this.switchLocationOn());
    await this.close({ action: 'local', location });
  }

  protected async chooseAddress(address: Address): Promise<void> {
    // The point is set on the record itself, not on a copy, because receivers compare locations by
    // identity. Coordinates of [-2.53, -44.3] become { lat: -2.53, lng: -44.3 }; without usable
    // ones it stays undefined.
    address.latLng = pointOf(address);
    await this.close({ action: 'standard', location: address });
  }

  /**
   * The city modal's code is loaded before this modal closes, so a failed load leaves this one
   * open.
   */
  protected async chooseCity(): Promise<void> {
    const { SelectCityAddressModal } = await import('../select-city-address/select-city-address.modal');
    // Closing without a choice gives the opener undefined, so it publishes nothing and the city
    // below is the only change.
    await this.close();
    const answer = await SelectCityAddressModal.open(this.modalController);
    if (answer?.location) this.locationService.changeMarketLocation(answer.location);
  }

  protected async addAddress(): Promise<void> {
    const page = '/tabs/profile/add-address-maps?fromMarketList=true';
    // A guest is sent to sign in first, with the address page passed along as the next one.
    if (await this.userService.getCurrentUser()) await this.navController.navigateForward(page);
    else await this.navController.navigateForward('/tabs/profile/auth', withNext(page));
  }

  private async close(choice?: AddressChoice): Promise<void> {
    await this.modalController.dismiss(choice);
  }

  /**
   * A guest gets an empty list without a request for addresses, so the list doesn't fail for lack
   * of an account.
   */
  private async readAddresses(): Promise<Address[]> {
    const signedIn = await this.userService.getCurrentUser();
    return signedIn ? (await this.addressService.get()).results : [];
  }

  /**
   * Failures end here in a log entry and a toast, and the location shown before stays in place.
   */
  private async switchLocationOn(): Promise<void> {
    try {
      await waitedFor(this.findPhone());
    } catch (reason) {
      logFailure('Error requesting location permissions')(reason);
      void this.alertsService.showToast('Localização não disponível no dispositivo.');
    }
  }

  /**
   * The steps must keep this order: the position feeds the geocoder, and only after that is the
   * service's location read again.
   */
  private async findPhone(): Promise<void> {
    // The phone shows its own question when its location is off.
    await this.locationService.getGeocode(await this.position.currentPosition(), true, false);
    this.currentLocation.set(this.locationService.currentLocation);
  }
}
