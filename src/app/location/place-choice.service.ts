/*
 * Opens the chooser and publishes the location it returns as the market location; an answer
 * without a location changes nothing.
 */
import { Injectable } from '@angular/core';
import { ModalController } from '../shell/core/modal-controller';
import { AddressService } from './address.service';
import { CurrentLocationService } from './current-location.service';

/** Asks the customer for which place he wants to shop, from whichever screen. */
@Injectable({ providedIn: 'root' })
export class PlaceChoiceService {
  constructor(
    private readonly locationService: CurrentLocationService,
    private readonly addressService: AddressService,
    private readonly modalController: ModalController,
  ) {}

  async ask(): Promise<void> {
    const { SelectAddressModal } = await import('./select-address/select-address.modal');
    // Both marks make the page header ask again when its page shows, so they are cleared before
    // the modal opens; otherwise each return would open it again.
    this.addressService.removeAddingAddressFromMarketList();
    this.addressService.removeShowModalAddresListStorage();
    const answer = await SelectAddressModal.open(this.modalController);
    if (answer?.location) this.locationService.changeMarketLocation(answer.location);
  }
}
