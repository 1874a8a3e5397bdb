/*
 * Loads the served cities, groups them into tabs for the picker, and resolves with the city
 * chosen. A failed load shows in the picker, whose retry reloads the same resource. The choice is
 * completed with its point and its id is stored before the modal closes; publishing the location
 * is left to the opener.
 */
import { Component, resource } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { CityPickerComponent } from '../city-picker.component';
import { cityTabs } from '../city-tabs';
import { CurrentLocationService } from '../current-location.service';
import type { City } from '../location.model';

interface CityChoice {
  action: 'city';
  location: City;
}

/** Lets the customer shop for one of the cities that the group serves. */
@Component({
  selector: 'vendaro-select-city-address-modal',
  imports: [CityPickerComponent],
  template: `
    <app-city-picker
      heading="Filtrar por cidade"
      [tabs]="stateList.hasValue() ? stateList.value() : undefined"
      [failed]="!!stateList.error()"
      (retry)="stateList.reload()"
      (chosen)="chooseCity($event)"
    />
  `,
})
export class SelectCityAddressModal {
  protected readonly stateList = resource({ loader: () => this.locationService.getCities().then(cityTabs) });

  constructor(
    private readonly locationService: CurrentLocationService,
    private readonly modalController: ModalController,
  ) {}

  static open(modals: ModalController): Promise<CityChoice | undefined> {
    return openModal(modals, {
      component: SelectCityAddressModal,
      cssClass: 'cities-address-modal',
    });
  }

  protected async chooseCity(city: City): Promise<void> {
    // A text that gives no point ends the method with the modal still open and nothing stored.
    // Null or absent coordinates pass, and the city goes out with `latLng` undefined.
    const latLng = this.locationService.convertLatLngStringIntoObject(city.coordinates);
    // A city can do without coordinates, but a text that holds no point is a fault.
    if (!latLng && typeof city.coordinates === 'string') return;
    // Written to the listed record itself, so the opener receives the same object and comparisons
    // by identity still hold.
    city.latLng = latLng;
    this.locationService.setStorageCity(city.id);
    await this.modalController.dismiss({ action: 'city', location: city } satisfies CityChoice);
  }
}
