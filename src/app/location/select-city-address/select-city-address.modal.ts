import { Component, computed, linkedSignal, resource, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { withoutAccents } from '../../shell/widgets/without-accents';
import { type CityTab, cityTabs } from '../city-tabs';
import { CurrentLocationService } from '../current-location.service';
import type { City } from '../location.model';

addIcons({ chevronForwardOutline });

const pictures = new Set(['TODOS', 'AL', 'BA', 'CE', 'MA', 'PA', 'PB', 'PE', 'PI', 'SE']);

export interface CityChoice {
  action: 'city';
  location: City;
}

/** Lets the customer shop for one of the cities that the group serves. */
@Component({
  selector: 'vendaro-select-city-address-modal',
  imports: [IonIcon, SearchBarComponent, IonSkeletonText, LoadFailedComponent, SheetComponent],
  templateUrl: './select-city-address.modal.html',
  styleUrl: './select-city-address.modal.scss',
})
export class SelectCityAddressModal {
  protected readonly stateList = resource({ loader: () => this.locationService.getCities().then(cityTabs) });
  protected readonly selectedTab = linkedSignal(() =>
    this.stateList.hasValue() ? this.stateList.value()[0] : undefined,
  );
  /** What the tab's cities are searched for. A newly tapped tab shows all of its own. */
  protected readonly filterTerm = signal('');
  protected readonly picture = computed(() => {
    const state = this.selectedTab()?.state ?? '';
    return pictures.has(state) ? `assets/imgs/maps/${state}.png` : undefined;
  });
  protected readonly cities = computed(() => {
    const term = withoutAccents(this.filterTerm().trim());
    return this.selectedTab()?.cities.filter(({ name }) => withoutAccents(name).includes(term)) ?? [];
  });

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

  protected selectTab(tab: CityTab): void {
    this.filterTerm.set('');
    this.selectedTab.set(tab);
  }

  protected async chooseCity(city: City): Promise<void> {
    const latLng = this.locationService.convertLatLngStringIntoObject(city.coordinates);
    if (!latLng) return;
    city.latLng = latLng;
    this.locationService.setStorageCity(city.id);
    await this.modalController.dismiss({ action: 'city', location: city } satisfies CityChoice);
  }
}
