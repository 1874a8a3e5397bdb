import { Component, computed, resource, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronBackOutline, locateOutline } from 'ionicons/icons';
import { UserService } from '../../account/user.service';
import { GeocoderService } from '../../device/geocoder.service';
import type { Point } from '../../device/position.service';
import { areaLine, streetLine } from '../../location/address-lines';
import { AddressService } from '../../location/address.service';
import { MapComponent } from '../../location/map.component';
import { AlertsService } from '../../shell/core/alerts.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { checkoutPath, isFromElectronics, roadOf } from '../address-road';

addIcons({ chevronBackOutline, locateOutline });

/** The customer puts the pin on his door: the map moves under it, inside the circle that his account allows. */
@Component({
  selector: 'vendaro-confirm-location',
  imports: [IonButton, IonContent, IonIcon, LoadFailedComponent, MapComponent],
  templateUrl: './confirm-location.page.html',
  styleUrls: ['../../location/map-back.scss', './confirm-location.page.scss'],
  host: { role: 'group', 'aria-label': 'Confirme o endereço de entrega' },
})
export class ConfirmLocationPage implements ViewWillEnter, ViewDidLeave {
  /** The point chosen before; undefined while the page is not shown, which takes the map away. */
  protected readonly initialCoordinates = signal<Point | undefined>(undefined);
  /** How far the pin may go, in kilometres. */
  protected readonly perimeter = resource({
    params: () => this.initialCoordinates(),
    loader: async () => (await waitedFor(this.userService.getProfile())).perimeter ?? 0,
  });
  protected readonly radius = computed(() =>
    this.perimeter.hasValue() ? this.perimeter.value() * 1000 : undefined,
  );
  private readonly map = viewChild(MapComponent);

  constructor(
    private readonly route: ActivatedRoute,
    private readonly router: Router,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly geocoder: GeocoderService,
    private readonly navController: NavController,
    private readonly alertsService: AlertsService,
    private readonly loading: LoadingService,
  ) {}

  ionViewWillEnter(): void {
    void this.openMap();
  }

  ionViewDidLeave(): void {
    this.initialCoordinates.set(undefined);
  }

  protected centralize(): void {
    this.map()?.flyToCenter();
  }

  /** The pin doesn't follow the map outside of the circle, nor before the circle is known. */
  protected explainHeldPin(): void {
    if (!this.perimeter.hasValue()) this.perimeter.reload();
    else void this.alertsService.showToast('Selecione um endereço dentro da área em azul');
  }

  protected confirm(): void {
    const chosen = this.initialCoordinates();
    const pin = this.map()?.pinned();
    if (!chosen || !pin) return;
    const queryParams = {
      ...this.route.snapshot.queryParams,
      isCurrentLocation: undefined, // nothing reads it from here on
      ...pin,
      initLat: chosen.lat,
      initLng: chosen.lng,
    };
    void this.navController.navigateForward(['/tabs/profile/confirm-address'], { queryParams });
  }

  protected goBack(): void {
    const { queryParams } = this.route.snapshot;
    const isEdit = !!queryParams['isEdit'];
    const road = roadOf(queryParams);
    // From there an address leads here without the list of addresses in between.
    if (isEdit && (isFromElectronics(road) || checkoutPath(road))) return this.navController.back();
    const page = isEdit ? '/tabs/profile/my-addresses' : '/tabs/profile/add-address-maps';
    void this.navController.navigateBack([page], { queryParams: road });
  }

  /** Around the chosen point; without one the page has nothing to show. */
  private async openMap(): Promise<void> {
    const { lat, lng } = this.route.snapshot.queryParams;
    const given = { lat: parseFloat(lat as string), lng: parseFloat(lng as string) };
    const isGiven = !Number.isNaN(given.lat) && !Number.isNaN(given.lng);
    if (isGiven) return this.initialCoordinates.set(given);
    const isHere = pageOfTap(this.router);
    const found = await this.findStoredAddress();
    if (!isHere()) return;
    if (found) this.initialCoordinates.set(found);
    else this.goBack();
  }

  /** A stored address that no pin has put on the map yet is looked for by its name. */
  private async findStoredAddress(): Promise<Point | undefined> {
    const { addressId } = this.route.snapshot.queryParams;
    if (!addressId) return undefined;
    const find = async () => {
      const { results } = await this.addressService.get();
      const address = results.find(({ id }) => String(id) === addressId);
      return address && this.geocoder.forwardGeocode(`${streetLine(address)} - ${areaLine(address)}`);
    };
    const point = await this.loading.during(find, 'Carregando Mapa...').catch(logFailure('Stored address'));
    if (!point) void this.alertsService.showToast('Erro ao buscar endereço');
    return point ?? undefined;
  }
}
