import { Component, type OnInit, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import { switchMap } from 'rxjs';
import { documentOf } from '../../account/document-of';
import { UserService } from '../../account/user.service';
import { MapsService, type PlacePrediction } from '../../device/maps.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import type { HomeMarket } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { nearDistance } from './near-distance';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';

addIcons({ locationOutline });

type Stores = () => Promise<HomeMarket[] | undefined>;

/** Chooses the favourite store among those near the present one, or near a place that the customer searches. */
@Component({
  selector: 'app-select-your-store',
  imports: [
    BackArrowComponent,
    IonContent,
    IonHeader,
    IonIcon,
    SearchBarComponent,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
  ],
  templateUrl: './select-your-store.modal.html',
  styleUrl: './select-your-store.modal.scss',
})
export class SelectYourStoreModal implements OnInit {
  private readonly favorite = toSignal(this.marketService.favoriteMarket$);
  protected readonly search = signal('');
  protected readonly searchresults = toSignal(
    toObservable(this.search).pipe(switchMap((text) => this.findPlaces(text))),
    { initialValue: [] },
  );
  /** Missing until the first stores have arrived. */
  protected readonly marketList = signal<HomeMarket[] | undefined>(undefined);
  /** The stores asked for last, when they could not be read. */
  protected readonly missed = signal<Stores | undefined>(undefined);
  protected readonly nearDistance = nearDistance;
  private wanted?: Stores;
  private choosing = false;

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly maps: MapsService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  static open(modals: ModalController): Promise<undefined> {
    return openModal(modals, { component: SelectYourStoreModal, cssClass: 'v-sheet' });
  }

  ngOnInit(): void {
    const [latitude, longitude] = this.favorite()?.market.location?.coordinates ?? [];
    if (latitude === undefined || longitude === undefined) return;
    void this.show(() => this.marketService.getMarketHomeList({ latitude, longitude }));
  }

  protected onLocationClick({ place_id }: PlacePrediction): Promise<void> {
    return this.show(async () => {
      const position = (await this.maps.placeDetails(place_id))?.geometry?.location;
      if (!position) return undefined;
      return this.marketService.getMarketHomeList({ latitude: position.lat, longitude: position.lng });
    });
  }

  protected async show(stores: Stores): Promise<void> {
    this.wanted = stores;
    this.missed.set(undefined);
    try {
      const markets = await this.loading.during(stores, 'carregando mercados ...');
      if (!markets || stores !== this.wanted) return;
      this.marketList.set(markets);
      this.search.set('');
    } catch (reason) {
      logFailure('Stores near a place')(reason);
      if (stores === this.wanted) this.missed.set(stores);
    }
  }

  protected async selectMarket(entry: HomeMarket): Promise<void> {
    if (this.choosing) return;
    this.choosing = true;
    try {
      await this.loading.during(() => this.updateFavoriteMarket(entry), 'atualizando mercado favorito ...');
      await this.close();
    } catch (reason) {
      logFailure('Favourite store')(reason);
      await this.toast.customToast('errorToast', 'Ops! Não foi possível trocar a loja, tente novamente.');
    } finally {
      this.choosing = false;
    }
  }

  protected close(): Promise<boolean> {
    return this.modalController.dismiss();
  }

  private async updateFavoriteMarket(entry: HomeMarket): Promise<void> {
    const document = documentOf(await this.userService.getCurrentUser());
    // Without one the server would change the store that every visitor sees.
    if (!document) throw new Error('A customer without CPF and CNPJ has no favourite store of his own');
    const favorite = await this.marketService.updateFavoriteMarket({ document, market_id: entry.id });
    this.marketService.setFavoriteMarket(favorite);
    await this.updateLocationCity(entry).catch(logFailure('City of the store'));
  }

  /** Other stores are now listed for the city of the favourite one. */
  private async updateLocationCity({ city_code }: HomeMarket): Promise<void> {
    const cities = await this.currentLocationService.getCities();
    const city = cities.find(({ code }) => code === city_code);
    if (!city) return;
    this.currentLocationService.changeMarketLocation(city);
    this.marketService.setFavoriteMarketCity(true);
  }

  private async findPlaces(text: string): Promise<PlacePrediction[]> {
    if (!text) return [];
    // The maps service knows postal codes without their hyphen.
    const input = `${text.replace('-', '')}, Brasil`;
    return this.maps.predictions(input).catch(() => []);
  }
}
