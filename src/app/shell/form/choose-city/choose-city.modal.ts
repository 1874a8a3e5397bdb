import { Component, computed, DestroyRef, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { KeyboardService } from '../../../device/keyboard.service';
import { LoadingService } from '../../core/loading.service';
import { ModalController } from '../../core/modal-controller';
import { openModal } from '../../core/open-modal';
import { type Page, PagedList } from '../../core/paged-list';
import { somethingWentWrong, ToastService } from '../../core/toast.service';
import { BackArrowComponent } from '../../widgets/back-arrow.component';
import { LoadFailedComponent } from '../../widgets/load-failed.component';
import { NoHitsComponent } from '../../widgets/no-hits.component';
import { SearchBarComponent } from '../../widgets/search-bar.component';
import type { CitySearch, FoundCity } from '../form.model';

addIcons({ chevronForwardOutline });

const pause = 1500;
const shortestText = 3;

/** Finds a served city by its name. Answers "São Luís - MA", or the former answer when none is chosen. */
@Component({
  selector: 'vendaro-choose-city',
  imports: [
    BackArrowComponent,
    IonContent,
    IonHeader,
    IonIcon,
    IonToolbar,
    LoadFailedComponent,
    NoHitsComponent,
    SearchBarComponent,
  ],
  templateUrl: './choose-city.modal.html',
})
export class ChooseCityModal {
  readonly cityChoosen = input('');
  readonly searchCities = input.required<CitySearch>();

  protected readonly city = signal('');
  protected readonly cities = new PagedList<string, FoundCity>(
    (text, page) => this.read(text, page),
    ({ code }) => code,
  );
  protected readonly allListed = computed(
    () => !this.cities.loading() && !this.cities.failed() && !this.cities.hasMore(),
  );
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly keyboard: KeyboardService,
    private readonly toast: ToastService,
    destroyRef: DestroyRef,
  ) {
    destroyRef.onDestroy(() => clearTimeout(this.timer));
  }

  static open(
    modals: ModalController,
    cityChoosen: string,
    searchCities: CitySearch,
  ): Promise<string | undefined> {
    return openModal(modals, { component: ChooseCityModal, componentProps: { cityChoosen, searchCities } });
  }

  protected searchChange(text: string): void {
    this.city.set(text);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => void this.search(), pause);
  }

  protected async searchOnEnterKey(): Promise<void> {
    clearTimeout(this.timer);
    this.keyboard.hide();
    await this.search();
  }

  protected clear(): void {
    this.city.set('');
    void this.cities.first('');
  }

  protected async moreResults(): Promise<void> {
    await this.cities.next().catch(() => this.toast.customToast('errorToast', somethingWentWrong));
  }

  protected async goBack(): Promise<void> {
    await this.modalController.dismiss(this.cityChoosen());
  }

  protected async choose({ name, uf }: FoundCity): Promise<void> {
    await this.modalController.dismiss(`${name} - ${uf}`);
  }

  private async search(): Promise<void> {
    if (this.city().length >= shortestText) await this.cities.first(this.city());
  }

  private async read(text: string, page: number): Promise<Page<FoundCity>> {
    if (!text) return { items: [], last: false };
    const ask = () => this.searchCities()(text, page + 1);
    const { results } = await this.loading.during(ask, 'Buscando cidades...');
    return { items: results, last: results.length === 0 };
  }
}
