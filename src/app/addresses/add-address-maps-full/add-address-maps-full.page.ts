import { Component, input, resource, signal, viewChild } from '@angular/core';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';
import { defaultPoint } from '../../location/default-point';
import { MapComponent } from '../../location/map.component';
import { AlertsService } from '../../shell/core/alerts.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { CurrentPlaceService } from '../add-address-maps/current-place.service';

/**
 * The first page of a new address for a customer who points it out on the map, which opens where the phone is. No
 * screen leads here.
 */
@Component({
  selector: 'vendaro-mapa',
  imports: [ButtonComponent, HeaderComponent, IonContent, IonFooter, MapComponent],
  templateUrl: './add-address-maps-full.page.html',
  styleUrl: './add-address-maps-full.page.scss',
})
export class AddAddressMapsFullPage implements ViewWillEnter, ViewDidLeave {
  readonly telaAtual = input<string>();
  readonly marketId = input<string>();

  protected readonly currentLocation = resource({
    loader: async () =>
      (await waitedFor(this.currentPlace.readPosition()).catch(() => undefined)) ?? defaultPoint,
  });
  protected readonly shown = signal(false);
  private readonly map = viewChild(MapComponent);

  constructor(
    private readonly currentPlace: CurrentPlaceService,
    private readonly navController: NavController,
    alertsService: AlertsService,
  ) {
    void alertsService.showToast('Arraste o mapa para ajustar sua localização.');
  }

  ionViewWillEnter(): void {
    this.shown.set(true);
  }

  ionViewDidLeave(): void {
    this.shown.set(false);
  }

  protected async confirm(): Promise<void> {
    const point = this.map()?.pinned();
    if (!point) return;
    const queryParams = {
      isCurrentLocation: true, // the next page doesn't read it
      telaAtual: this.telaAtual() === 'endereco' ? 'endereco' : 'checkout',
      ...point,
      marketId: this.marketId(),
    };
    await this.navController.navigateForward(['/tabs/profile/confirm-location'], { queryParams });
  }
}
