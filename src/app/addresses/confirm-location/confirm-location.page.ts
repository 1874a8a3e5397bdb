import { Component, computed, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronBackOutline, locateOutline } from 'ionicons/icons';
import { UserService } from '../../account/user.service';
import type { Point } from '../../device/position.service';
import { MapComponent } from '../../location/map.component';
import { AlertsService } from '../../shell/core/alerts.service';
import { LoadingService } from '../../shell/core/loading.service';
import { roadOf } from '../address-road';
import { logFailure } from '../../shell/core/log-failure';

addIcons({ chevronBackOutline, locateOutline });

/** The customer puts the pin on his door: the map moves under it, inside the circle that his account allows. */
@Component({
  selector: 'vendaro-confirm-location',
  imports: [IonButton, IonContent, IonIcon, MapComponent],
  templateUrl: './confirm-location.page.html',
  styleUrl: './confirm-location.page.scss',
})
export class ConfirmLocationPage implements ViewWillEnter, ViewDidLeave {
  /** The point chosen before; undefined while the page is not shown, which takes the map away. */
  protected readonly initialCordinates = signal<Point | undefined>(undefined);
  /** How far the pin may go, in kilometres; undefined until the profile is read. */
  private readonly perimeter = signal<number | undefined>(undefined);
  protected readonly radius = computed(() => {
    const perimeter = this.perimeter();
    return perimeter === undefined ? undefined : perimeter * 1000;
  });
  private readonly map = viewChild(MapComponent);
  private reading = false;

  constructor(
    private readonly route: ActivatedRoute,
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly alertsService: AlertsService,
    private readonly loading: LoadingService,
  ) {}

  ionViewWillEnter(): void {
    const { lat, lng } = this.route.snapshot.queryParams;
    const point = { lat: parseFloat(lat as string), lng: parseFloat(lng as string) };
    if (Number.isNaN(point.lat + point.lng)) return this.goBack();
    this.initialCordinates.set(point);
    this.perimeter.set(undefined);
    void this.loading.during(() => this.readPerimeter(), 'Carregando Mapa...');
  }

  ionViewDidLeave(): void {
    this.initialCordinates.set(undefined);
  }

  protected centralize(): void {
    this.map()?.flyToCenter();
  }

  /** The map moves without its pin: outside the circle, or before the circle is known. */
  protected explainHeldPin(): void {
    if (this.perimeter() === undefined) void this.readPerimeter();
    else void this.alertsService.showToast('Selecione um endereço dentro da área em azul');
  }

  protected confirm(): void {
    const chosen = this.initialCordinates();
    const pin = this.map()?.pinned();
    if (!chosen || !pin) return;
    const queryParams = {
      ...this.route.snapshot.queryParams,
      isCurrentLocation: undefined,
      ...pin,
      initLat: chosen.lat,
      initLng: chosen.lng,
    };
    void this.navController.navigateForward(['/tabs/profile/confirm-address'], { queryParams });
  }

  protected goBack(): void {
    const { queryParams } = this.route.snapshot;
    const page = queryParams['isEdit'] ? 'my-addresses' : 'add-address-maps';
    void this.navController.navigateBack([`/tabs/profile/${page}`], { queryParams: roadOf(queryParams) });
  }

  private async readPerimeter(): Promise<void> {
    if (this.reading) return;
    this.reading = true;
    try {
      this.perimeter.set((await this.userService.getProfile()).perimeter ?? 0);
    } catch (reason) {
      logFailure('Perimeter')(reason);
    } finally {
      this.reading = false;
    }
  }
}
