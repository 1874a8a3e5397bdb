import { Component, computed, DestroyRef, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { KeyboardService } from '../../../device/keyboard.service';
import { ModalController } from '../../core/modal-controller';
import { oneAtATime } from '../../core/one-at-a-time';
import { openModal } from '../../core/open-modal';
import { type Page, PagedList } from '../../core/paged-list';
import { somethingWentWrong, ToastService } from '../../core/toast.service';
import { BackArrowComponent } from '../../widgets/back-arrow.component';
import { LoadFailedComponent } from '../../widgets/load-failed.component';
import { NoHitsComponent } from '../../widgets/no-hits.component';
import { SearchBarComponent } from '../../widgets/search-bar.component';
import type { CitySearch, FoundCity } from '../form.model';

addIcons({ chevronForwardOutline });

/** In milliseconds: so long after the last key, the search begins by itself. */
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
  protected readonly searching = computed(() => this.cities.loading() && this.city().length >= shortestText);
  protected readonly adding = oneAtATime();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly modalController: ModalController,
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
    return openModal(modals, {
      component: ChooseCityModal,
      componentProps: { cityChoosen, searchCities },
      htmlAttributes: { 'aria-label': 'Encontre sua cidade' },
    });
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
    const fail = () => this.toast.customToast('errorToast', somethingWentWrong);
    await this.adding.run(() => this.cities.next().catch(fail));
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
    const { results } = await this.searchCities()(text, page + 1);
    return { items: results, last: results.length === 0 };
  }
}
