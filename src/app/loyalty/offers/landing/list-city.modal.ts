/*
 * Shows a city picker that is fed from two reads started side by side: the list kept on the phone
 * and the server's list. The server's list replaces the kept one when it arrives and is saved for
 * the next opening. A tap on a city dismisses the modal with that city, which is what open
 * resolves to.
 */
import { Component, computed, resource } from '@angular/core';
import { StorageService } from '../../../device/storage.service';
import { CityPickerComponent } from '../../../location/city-picker.component';
import { CampaignUserService } from '../../../products/campaign-user.service';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { valueOf } from '../../../shell/core/read-value';
import { waitedFor } from '../../../shell/core/waited-for';
import { type ListedCity, stateList, storedStateList } from './state-list';

/** The cities with a store whose tills grant loyalty prices. Until the server's list comes, the last one is shown. */
@Component({
  selector: 'vendaro-modal-list-city',
  imports: [CityPickerComponent],
  template: `
    <app-city-picker
      heading="Selecione sua cidade"
      [tabs]="tabs()"
      [failed]="!!fresh.error()"
      (retry)="fresh.reload()"
      (chosen)="modalController.dismiss($event)"
    />
  `,
})
export class ListCityModal {
  /**
   * What was stored may be missing or out of shape, so storedStateList keeps the usable part or
   * gives undefined.
   */
  private readonly stored = resource({
    loader: () => this.storage.get('modalStateList').then(storedStateList),
  });
  protected readonly fresh = resource({
    loader: async () => {
      const states = stateList(await waitedFor(this.campaignUserService.getCityClient()));
      // The write is not awaited, so the list is shown without waiting for the storage.
      void this.storage.set('modalStateList', states);
      return states;
    },
  });
  /**
   * Undefined while neither read has a list. The picker's tabs call the state's code `state`,
   * hence the renaming from `uf`.
   */
  protected readonly tabs = computed(() => {
    const list = valueOf(this.fresh) ?? valueOf(this.stored);
    return list?.map(({ uf, name, cities }) => ({ state: uf, name, cities }));
  });

  constructor(
    private readonly campaignUserService: CampaignUserService,
    private readonly storage: StorageService,
    protected readonly modalController: ModalController,
  ) {}

  static open(modals: ModalController): Promise<ListedCity | undefined> {
    return openModal(modals, { component: ListCityModal });
  }
}
