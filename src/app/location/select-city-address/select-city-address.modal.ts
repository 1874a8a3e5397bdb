import { Component, computed, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, closeOutline } from 'ionicons/icons';
import { logFailure } from '../../shell/core/log-failure';
import { openModal } from '../../shell/core/open-modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { withoutAccents } from '../../shell/widgets/without-accents';
import { type CityTab, cityTabs } from '../city-tabs';
import { CurrentLocationService } from '../current-location.service';
import type { City } from '../location.model';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';

addIcons({ chevronForwardOutline, closeOutline });

const pictures = new Set(['TODOS', 'AL', 'BA', 'CE', 'MA', 'PA', 'PB', 'PE', 'PI', 'SE']);

export type CityChoice = { action: 'city'; location: City } | { action: 'dismiss'; location?: undefined };

/** Lets the customer shop for one of the cities that the group serves. */
@Component({
  selector: 'vendaro-select-city-address-modal',
  imports: [IonIcon, SearchBarComponent, LoadFailedComponent],
  templateUrl: './select-city-address.modal.html',
  styleUrl: './select-city-address.modal.scss',
})
export class SelectCityAddressModal {
  protected readonly stateList = signal<CityTab[]>([]);
  protected readonly failed = signal(false);
  protected readonly selectedTab = signal<CityTab | undefined>(undefined);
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
  ) {
    void this.loadCities();
  }

  static open(modals: ModalController): Promise<CityChoice | undefined> {
    return openModal(modals, {
      component: SelectCityAddressModal,
      cssClass: ['v-sheet', 'cities-address-modal'],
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
    await this.close({ action: 'city', location: city });
  }

  protected async close(choice: CityChoice): Promise<void> {
    await this.modalController.dismiss(choice);
  }

  protected async loadCities(): Promise<void> {
    this.failed.set(false);
    try {
      const tabs = cityTabs(await this.locationService.getCities());
      this.stateList.set(tabs);
      this.selectedTab.set(tabs[0]);
    } catch (reason) {
      logFailure('Served cities')(reason);
      this.failed.set(true);
    }
  }
}
