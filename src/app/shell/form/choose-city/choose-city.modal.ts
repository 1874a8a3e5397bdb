import { Component, DestroyRef, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../core/modal-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { KeyboardService } from '../../../device/keyboard.service';
import { LoadingService } from '../../core/loading.service';
import { logFailure } from '../../core/log-failure';
import { openModal } from '../../core/open-modal';
import { BackArrowComponent } from '../../widgets/back-arrow.component';
import { LoadFailedComponent } from '../../widgets/load-failed.component';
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
    SearchBarComponent,
  ],
  templateUrl: './choose-city.modal.html',
})
export class ChooseCityModal {
  readonly cityChoosen = input('');
  readonly searchCities = input.required<CitySearch>();

  protected readonly city = signal('');
  protected readonly results = signal<FoundCity[]>([]);
  /** The page of the search that brought no answer. */
  protected readonly failedPage = signal(0);
  /** No further page is worth asking for. */
  protected readonly disabled = signal(false);

  private page = 1;
  private timer?: ReturnType<typeof setTimeout>;
  private searches = 0;

  constructor(
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly keyboard: KeyboardService,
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
    this.page = 1;
    clearTimeout(this.timer);
    this.timer = setTimeout(() => void this.search(1), pause);
  }

  protected async searchOnEnterKey(): Promise<void> {
    this.keyboard.hide();
    await this.search(this.page);
  }

  protected clear(): void {
    this.searches++;
    this.city.set('');
    this.page = 1;
    this.results.set([]);
    this.failedPage.set(0);
  }

  protected async moreResults(): Promise<void> {
    await this.search(this.page + 1);
  }

  protected async goBack(): Promise<void> {
    await this.modalController.dismiss(this.cityChoosen());
  }

  protected async choose({ name, uf }: FoundCity): Promise<void> {
    await this.modalController.dismiss(`${name} - ${uf}`);
  }

  protected async search(page: number): Promise<void> {
    const text = this.city();
    if (text.length < shortestText) return;
    const search = ++this.searches;
    if (page === 1) this.results.set([]);
    this.failedPage.set(0);
    const found = await this.loading
      .during(() => this.searchCities()(text, page), 'Buscando cidades...')
      .catch(logFailure('City search'));
    if (search !== this.searches) return;
    if (!found?.results) return this.failedPage.set(page);

    this.page = page;
    this.disabled.set(found.results.length === 0);
    const listed = new Set(this.results().map(({ code }) => code));
    if (found.results.some(({ code }) => listed.has(code))) return;
    this.results.update((cities) => [...cities, ...found.results]);
  }
}
