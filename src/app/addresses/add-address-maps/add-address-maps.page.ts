import { Component, computed, DestroyRef, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { locateOutline, locationOutline } from 'ionicons/icons';
import { map, Subject, switchMap } from 'rxjs';
import { UserService } from '../../account/user.service';
import { type MapsPlace, MapsService, type PlacePrediction } from '../../device/maps.service';
import { PlatformService } from '../../device/platform.service';
import { PositionFailure, PositionService } from '../../device/position.service';
import { joined } from '../../location/address-lines';
import { AddressService } from '../../location/address.service';
import { offerSettings } from '../../location/offer-settings';
import { positionFailureText } from '../../location/position-failure-text';
import { AlertsService } from '../../shell/core/alerts.service';
import { failureOf } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { NoHitsComponent } from '../../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { SteadyTapsDirective } from '../../shell/widgets/steady-taps.directive';
import { checkoutPath, roadOf } from '../address-road';
import { type CurrentPlace, CurrentPlaceService } from './current-place.service';

addIcons({ locateOutline, locationOutline });

/** What the next page needs of the place that the customer chose. */
interface ChosenPlace {
  place_id: string;
  latitude?: number | string;
  longitude?: number | string;
  thoroughfare?: string | null;
}

const finding = 'Carregando localização...';

/** The first page of a new address: the customer types it, or takes the place where he is. */
@Component({
  selector: 'vendaro-add-address-maps',
  imports: [
    ButtonEmptyComponent,
    HeaderComponent,
    IonContent,
    IonFooter,
    IonIcon,
    NoHitsComponent,
    SearchBarComponent,
    SteadyTapsDirective,
  ],
  templateUrl: './add-address-maps.page.html',
  styleUrl: './add-address-maps.page.scss',
})
export class AddAddressMapsPage implements ViewWillEnter {
  readonly telaAtual = input<string>();
  /** The customer asked for the place where he is. When he comes back from the map, the URL no longer says so. */
  private readonly isCurrentLocation = this.route.snapshot.queryParamMap.get('isCurrentLocation') === 'true';
  /** The customer came from the market list's address chooser. */
  private readonly fromChooser = this.route.snapshot.queryParamMap.get('fromMarketList') === 'true';

  private readonly searches = new Subject<string>();
  /** Missing while nothing is searched for. */
  protected readonly predictions = toSignal(
    this.searches.pipe(switchMap((text) => this.predictionsFor(text))),
  );
  /** Below the predictions stands the way to the place where the customer is. */
  protected readonly choices = computed(() => [
    ...(this.predictions() ?? []).map(({ place_id }) => place_id),
    'here',
  ]);
  private readonly currentPlace = signal<CurrentPlace | undefined>(undefined);
  protected readonly currentText = computed(() => {
    const place = this.currentPlace();
    if (!place) return undefined;
    const { address, summary } = place;
    if (this.platform.isIos) {
      const street = joined([summary.streetName, summary.streetNumber], ', ');
      return joined([street, summary.neighboorhood], ' - ');
    }
    const street = joined([address.thoroughfare, address.subThoroughfare], ', ');
    return joined([street, address.subAdminArea], ' - ');
  });

  protected readonly newUser = toSignal(this.userService.newUser$.pipe(map((event) => !!event?.newUser)));
  /** The search for the place of the phone, while it runs. */
  private locating?: Promise<CurrentPlace | undefined>;
  private readonly choosing = oneAtATime();

  private isShown = true;

  constructor(
    private readonly route: ActivatedRoute,
    private readonly maps: MapsService,
    private readonly currentPlaceService: CurrentPlaceService,
    private readonly position: PositionService,
    private readonly platform: PlatformService,
    private readonly addressService: AddressService,
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly modalController: ModalController,
    private readonly alertsService: AlertsService,
    private readonly loading: LoadingService,
    destroyRef: DestroyRef,
  ) {
    if (this.fromChooser) {
      // The chooser opens again for whoever comes back from here, and not later.
      addressService.setAddingAddressFromMarketList(true);
      destroyRef.onDestroy(() => addressService.removeAddingAddressFromMarketList());
    }
    void this.findCurrentPlace();
  }

  ionViewDidLeave(): void {
    this.isShown = false;
  }

  ionViewWillEnter(): void {
    this.isShown = true;
    if (this.isCurrentLocation) void this.confirmCurrentPlace();
  }

  /** Where the header leads a customer who has no earlier page. */
  protected earlierPage(): string {
    if (this.fromChooser) return '/tabs/market';
    return this.checkoutUrl() ?? '/';
  }

  protected search(text: string | null | undefined): void {
    this.searches.next(text ?? '');
  }

  protected choose({ place_id }: PlacePrediction): Promise<void> {
    return this.choosing.run(async () => {
      const read = () => this.maps.placeDetails(place_id);
      const details = await this.loading.during(read, finding).catch(logFailure('Place'));
      const point = details?.geometry?.location;
      if (!point) return this.alertsService.showToast('Erro ao buscar endereço');
      await this.confirmPlace({ place_id, latitude: point.lat, longitude: point.lng }, details);
    });
  }

  protected async chooseCurrentPlace(): Promise<void> {
    if (this.currentPlace()) return this.confirmCurrentPlace();
    if (await this.position.isLocationRefused()) return this.leadToSettings();
    await this.findCurrentPlace();
  }

  protected async goBack(): Promise<void> {
    if (this.fromChooser) {
      this.addressService.setShowModalAddresListStorage(true);
      const { marketId } = roadOf(this.route.snapshot.queryParams);
      const queryParams = { addressAdded: true, marketId };
      await this.navController.navigateForward(['/tabs/market'], { queryParams });
      return;
    }
    const home = this.telaAtual() === 'novoUsuario' ? '/tabs/menu' : '/tabs/profile/my-addresses';
    await this.navController.navigateBack(this.checkoutUrl() ?? home);
  }

  protected async closeModal(): Promise<void> {
    await (await this.modalController.getTop())?.dismiss();
  }

  /** The checkout that the customer left for an address. */
  private checkoutUrl(): string | undefined {
    if (this.telaAtual() !== 'checkout') return undefined;
    const path = checkoutPath(roadOf(this.route.snapshot.queryParams));
    return path && `${path}/true`;
  }

  private async predictionsFor(text: string): Promise<PlacePrediction[] | undefined> {
    if (!text) return undefined;
    try {
      return await waitedFor(this.maps.predictions(`${text.replace('-', '')}, Brasil`));
    } catch (reason) {
      logFailure('Place search')(reason);
      void this.alertsService.showToast('Erro ao buscar endereço');
      return undefined;
    }
  }

  private async findCurrentPlace(): Promise<void> {
    // A customer who asks for his place again waits for the search that runs already.
    const found = (this.locating ??= this.searchForPhone());
    // The phone may take longer to find its first position. The customer can type an address meanwhile.
    await this.loading.during(() => within(5000, found), finding);
    this.currentPlace.set(await found);
  }

  private async searchForPhone(): Promise<CurrentPlace | undefined> {
    try {
      return await waitedFor(this.locate());
    } catch (reason) {
      logFailure('Current place')(reason);
      const text = positionFailureText({ code: PositionFailure.unavailable });
      if (text && failureOf(reason).unanswered && this.isShown) void this.alertsService.showToast(text);
      return undefined;
    } finally {
      this.locating = undefined;
    }
  }

  private async locate(): Promise<CurrentPlace | undefined> {
    if (!(await this.position.isLocationEnabled())) await this.position.requestHighAccuracy();
    return this.currentPlaceService.find();
  }

  private async confirmCurrentPlace(): Promise<void> {
    const place = this.currentPlace();
    if (place) await this.confirmPlace(place.address, place.details);
  }

  /** Asks for the house number, then lets the customer set the pin. */
  private async confirmPlace(chosen: ChosenPlace, details: MapsPlace): Promise<void> {
    const { AddressConfirmationModal } = await import('../address-confirmation/address-confirmation.modal');
    const answer = await AddressConfirmationModal.open(this.modalController, {
      address: chosen,
      place: details,
    });
    if (!answer) return;
    const queryParams = {
      isCurrentLocation: false, // the next page doesn't read it
      selectedNumber: answer.number,
      streetName: chosen.thoroughfare,
      lat: chosen.latitude,
      lng: chosen.longitude,
      place_id: chosen.place_id,
      ...roadOf(this.route.snapshot.queryParams),
    };
    await this.navController.navigateForward(['/tabs/profile/confirm-location'], { queryParams });
  }

  private async leadToSettings(): Promise<void> {
    if (!(await offerSettings(this.modalController))) return;
    this.navController.back();
    await this.position.openLocationSettings().catch(logFailure('Settings'));
  }
}
