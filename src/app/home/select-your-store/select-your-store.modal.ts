import { Component, computed, effect, resource, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import { switchMap } from 'rxjs';
import { documentOf } from '../../account/document-of';
import { UserService } from '../../account/user.service';
import { MapsService, type PlacePrediction } from '../../device/maps.service';
import { CurrentLocationService } from '../../location/current-location.service';
import type { City } from '../../location/location.model';
import type { FavoriteMarket, HomeMarket } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { lastValueOf } from '../../shell/core/read-value';
import { sameValues } from '../../shell/core/same-values';
import { ToastService } from '../../shell/core/toast.service';
import { untilKnown } from '../../shell/core/until-known';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { SteadyTapsDirective } from '../../shell/widgets/steady-taps.directive';
import { nearDistance } from './near-distance';

addIcons({ locationOutline });

/** Chooses the favourite store among those near the present one, or near a place that the customer searches. */
@Component({
  selector: 'app-select-your-store',
  imports: [IonIcon, LoadFailedComponent, SearchBarComponent, SheetComponent, SteadyTapsDirective],
  templateUrl: './select-your-store.modal.html',
  styleUrl: './select-your-store.modal.scss',
})
export class SelectYourStoreModal {
  private readonly favorite = toSignal(this.marketService.favoriteMarket$);
  protected readonly search = signal('');
  protected readonly suggestions = toSignal(
    toObservable(this.search).pipe(switchMap((text) => this.findPlaces(text))),
    { initialValue: [] },
  );
  /** Null for the place of the present favourite store. */
  private readonly place = signal<{ id: string } | null>(null);
  protected readonly stores = resource({
    params: this.place,
    loader: ({ params: place }) => waitedFor(this.storesNear(place?.id)),
  });
  /** The stores that arrived last: they stay while others are read, and when that fails. */
  protected readonly marketList = lastValueOf(this.stores);
  /** The places come above the stores. */
  protected readonly choices = computed(() => [
    ...this.suggestions().map(({ place_id }) => place_id),
    ...(this.marketList() ?? []).map(({ id }) => id),
  ]);
  protected readonly nearDistance = nearDistance;
  private readonly choosing = oneAtATime();

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly maps: MapsService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {
    effect(() => {
      if (this.place() && this.stores.hasValue()) this.search.set('');
    });
  }

  static open(modals: ModalController): Promise<undefined> {
    return openModal(modals, { component: SelectYourStoreModal });
  }

  protected listNear({ place_id }: PlacePrediction): void {
    this.place.set({ id: place_id });
  }

  protected selectMarket(entry: HomeMarket): Promise<void> {
    return this.choosing.run(async () => {
      const update = () => this.updateFavoriteMarket(entry);
      try {
        const favorite = await this.loading.untilAnswered(update, 'atualizando mercado favorito ...');
        this.marketService.setFavoriteMarket(favorite);
      } catch (reason) {
        const refused = 'Ops! Não foi possível trocar de loja, tente novamente.';
        return this.toast.customToast('errorToast', failureText(reason, refused));
      }
      this.updateLocationCity(entry).catch(logFailure('City of the store'));
      if (await this.modalController.dismiss()) return;
      // The customer has closed the sheet meanwhile.
      void this.toast.customToast('successToast', `Sua loja agora é ${entry.company_name}.`);
    });
  }

  /** Undefined for a place that doesn't say where it lies: the stores that are listed stay. */
  private async storesNear(placeId?: string): Promise<HomeMarket[] | undefined> {
    const [lat, lng] = this.favorite()?.market.location?.coordinates ?? [];
    const point = placeId ? (await this.maps.placeDetails(placeId)).geometry?.location : { lat, lng };
    if (point?.lat === undefined || point.lng === undefined) {
      void this.toast.customToast('errorToast', 'Erro ao buscar endereço', 'top', 3000);
      return undefined;
    }
    return this.marketService.getMarketHomeList({ latitude: point.lat, longitude: point.lng });
  }

  private async updateFavoriteMarket(entry: HomeMarket): Promise<FavoriteMarket> {
    const document = documentOf(await this.userService.getCurrentUser());
    // Without a document the server would change the store that every visitor sees.
    if (!document) throw new Error('A customer without CPF and CNPJ has no favourite store of his own');
    const update = () => this.marketService.updateFavoriteMarket({ document, market_id: entry.id });
    return untilKnown(update, async () => {
      const favorite = await this.marketService.getFavoriteMarket(document);
      return sameValues(favorite.market.id, entry.id) ? favorite : undefined;
    });
  }

  /** From now on, stores are listed for the city of the favourite one. */
  private async updateLocationCity({ city_code }: HomeMarket): Promise<void> {
    const isIts = ({ code }: City) => code === city_code;
    const city = await this.currentLocationService.findServed((cities) => cities.find(isIts));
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
